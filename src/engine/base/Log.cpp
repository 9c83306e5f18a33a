#include "engine/base/Log.h"

#include <atomic>
#include <cstdio>
#include <mutex>

#include "engine/base/LoggedErrors.h"

namespace {
std::mutex mutex;
std::atomic<int> errors = 0;
std::vector<std::string> errorTexts;

Log::Sink& CurrentSink() {
    static Log::Sink sink;
    return sink;
}

// Lines may be wrapped in a colour tag for whoever shows them richly; the console doesn't.
std::string_view WithoutColor(std::string_view text) {
    constexpr std::string_view end = "</color>";
    if (!text.starts_with("<color=") || !text.ends_with(end))
        return text;
    text.remove_suffix(end.size());
    return text.substr(text.find('>') + 1);
}
}  // namespace

void Log::Write(LogLevel level, std::string_view text) {
    std::lock_guard lock(mutex);
    if (level >= LogLevel::error && ++errors <= 10000)
        errorTexts.emplace_back(text.substr(0, 500));
    if (CurrentSink())
        return CurrentSink()(level, text);
    text = WithoutColor(text);
    std::FILE* stream = level == LogLevel::info ? stdout : stderr;
    std::fprintf(stream, "%.*s\n", int(text.size()), text.data());
    std::fflush(stream);
}

int Log::ErrorCount() { return errors; }

std::vector<std::string> LoggedErrors::Since(int count) {
    std::lock_guard lock(mutex);
    return {errorTexts.begin() + std::min<size_t>(count, errorTexts.size()), errorTexts.end()};
}

void Log::SetSink(Sink sink) {
    std::lock_guard lock(mutex);
    CurrentSink() = std::move(sink);
}
