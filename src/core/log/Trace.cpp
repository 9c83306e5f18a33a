#include "core/log/Trace.h"

#include <atomic>
#include <thread>

#include "core/collections/EnumerableExtension.h"
#include "engine/base/Log.h"
#include "engine/base/ProgramLoad.h"
#include "engine/platform/DeviceClock.h"
#include "engine/scene/SceneObject.h"

namespace vn {

static std::atomic<TraceType> level = TraceType::All;
static const AtProgramLoad resetLevel(10, [] { level = TraceType::All; });

void setTraceTypeLevel(TraceType ttype) { level = ttype; }
TraceType currentTraceTypeLevel() { return level; }

static constexpr const char* colors[] = {"",     "black",  "white",   "grey",   "#555555",
                                         "red",  "yellow", "#ff69b4", "orange", "#7bcc38",
                                         "blue", "",       "#7bcc38", "yellow", "red"};
// Lines about an object spell some of them differently.
static constexpr const char* contextColors[] = {"",     "black",  "White",   "Grey",   "#555555",
                                                "Red",  "Yellow", "#ff69b4", "Orange", "#7bcc38",
                                                "Blue", "",       "#7bcc38", "yellow", "red"};

static std::string Line(TraceType ttype, const char* const* colorOfType,
                        const std::vector<std::string>& texts) {
    const char* prefix = ttype == TraceType::Info    ? "[I] "
                         : ttype == TraceType::Warn  ? "[W] "
                         : ttype == TraceType::Error ? "[E] "
                                                     : "[V] ";
    std::string line = prefix + DeviceClock::Now().ToString("yy-MM-dd HH:mm:ss.fff") + "] " +
                       EnumerableExtension::Join(texts, ", ");
    std::string color = colorOfType[int(ttype)];
    return color.empty() ? line : "<color=" + color + ">" + line + "</color>";
}

static bool CanBeWritten(TraceType ttype) {
    return ttype > TraceType::All && ttype <= TraceType::Error;
}

bool traceParts::IsWanted(TraceType ttype) { return ttype >= level; }

void traceParts::Write(TraceType ttype, const std::vector<std::string>& texts) {
    if (!CanBeWritten(ttype))
        return;
    Log::Write(ttype == TraceType::Error  ? LogLevel::error
               : ttype == TraceType::Warn ? LogLevel::warning
                                          : LogLevel::info,
               Line(ttype, colors, texts));
}

void traceParts::WriteWithContext(TraceType ttype, const SceneObject* context,
                                  const std::vector<std::string>& texts) {
    if (!CanBeWritten(ttype))
        return;
    std::string line = Line(ttype, contextColors, texts);
    if (context)
        line += " (" + context->Path() + ")";
    Log::Write(ttype == TraceType::Error ? LogLevel::error : LogLevel::info, line);
}

std::string threadTag() {
    static std::atomic<int> threads = 0;
    thread_local const int id = ++threads;
    return "[ThreadId: " + std::to_string(id) + "]";
}

}  // namespace vn

void QD::Write(std::string_view prompt, const std::vector<std::string>& texts) {
    Log::Info(std::string(prompt) + DeviceClock::Now().ToString("HH:mm:ss") + "] > " +
              EnumerableExtension::Join(texts, " , "));
}
