#include "engine/app/Program.h"

#include <time.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <fstream>
#include <optional>
#include <thread>
#include <utility>

#include "engine/app/PlayedSession.h"
#include "engine/app/Screen.h"
#include "engine/audio/AudioDevice.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/gfx/Renderer.h"
#include "engine/input/Input.h"
#include "engine/input/WindowEvents.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Loop.h"
#include "engine/res/Preferences.h"
#include "engine/res/Resources.h"
#include "engine/scene/Scene.h"
#include "engine/world/Camera.h"

namespace {
Renderer* current = nullptr;

// Goes on while the machine sleeps, so that the first frame afterwards sees the whole gap.
struct Time {
    using duration = std::chrono::nanoseconds;
    using rep = duration::rep;
    using period = duration::period;
    using time_point = std::chrono::time_point<Time>;
    static constexpr bool is_steady = true;
    static time_point now() {
        timespec time{};
        clock_gettime(CLOCK_BOOTTIME, &time);
        return time_point(std::chrono::seconds(time.tv_sec) +
                          std::chrono::nanoseconds(time.tv_nsec));
    }
};

double MemoryMegabytes() {
    long pages = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> pages >> resident;
    return double(resident) * 4096 / 1e6;
}

std::string Percentile(std::vector<float>& values, double share) {
    if (values.empty())
        return "0";
    size_t index = std::min(values.size() - 1, size_t(share * double(values.size())));
    std::nth_element(values.begin(), values.begin() + index, values.end());
    char text[32];
    std::snprintf(text, sizeof text, "%.1f", values[index]);
    return text;
}

bool WriteReport(const Options& options, const Program::Game& game, int objectsAtStart) {
    std::string text = "{\n";
    auto line = [&](const std::string& name, const std::string& value) {
        text += (text.size() > 2 ? ",\n" : "") + ("  \"" + name + "\": ") + value;
    };
    char number[32];
    std::snprintf(number, sizeof number, "%.2f", Clock::RealTime());
    line("seconds", number);
    line("steps", std::to_string(Clock::Steps()));
    auto& times = Loop::stepMicros;
    line("stepMicros",
         "{\"median\": " + Percentile(times, 0.5) + ", \"p99\": " + Percentile(times, 0.99) + "}");
    if (game.report)
        for (const auto& [name, value] : game.report())
            line(name, value);
    line("objectsStart", std::to_string(objectsAtStart));
    line("objectsEnd", std::to_string(Scenes::CountObjects()));
    std::snprintf(number, sizeof number, "%.1f", MemoryMegabytes());
    line("memoryMB", number);
    line("errors", std::to_string(Log::ErrorCount()));
    return WriteWholeFile(options.report, text + "\n}\n");
}

PlayedSession* played = nullptr;

// The program's turns in each frame, once for all runs of a process.
void JoinLoop() {
    static bool joined = false;
    if (std::exchange(joined, true))
        return;
    Loop::Add(Loop::Phase::input, [] {
        if (!current)
            return;
        if (current->GetDisplay() == Display::window)
            WindowEvents::Pump(*current);
        if (current->Size() != Screen::size) {
            Screen::SetSize(current->Size());
            AppEvents::eventResized();
        }
        if (played)
            played->Step();
        Input::NextFrame();
    });
    // Without a window only frames that are saved need drawing.
    Loop::Add(Loop::Phase::draw, [] {
        if (current && current->GetDisplay() == Display::window &&
            Clock::Frame() % std::max(1, Screen::drawInterval) == 0)
            Program::DrawFrame(*current);
    });
}

// Waits until the next frame is due, at the speed that was asked for.
void Pace(Time::time_point& due, const Options& options) {
    if (options.speed < 0)
        return;
    double seconds = Clock::simulated ? Clock::Step / (options.speed > 0 ? options.speed : 1)
                                      : 1.0 / std::max(1, Screen::targetFrameRate);
    due += std::chrono::duration_cast<Time::duration>(std::chrono::duration<double>(seconds));
    auto now = Time::now();
    if (due > now)
        std::this_thread::sleep_until(due);
    else
        due = now;
}
}  // namespace

Renderer* Program::GetRenderer() { return current; }
void Program::UseRenderer(Renderer* renderer) { current = renderer; }

void Program::DrawFrame(Renderer& renderer) {
    renderer.BeginFrame();
    renderer.Clear({0.07f, 0.09f, 0.18f, 1});
    Camera::RenderAll(renderer);
    if (drawInterface)
        drawInterface(renderer);
    renderer.EndFrame();
}

bool Program::SavePicture(const std::string& file) {
    if (!current || current->GetDisplay() == Display::none)
        return false;
    DrawFrame(*current);
    return current->ReadPicture().SavePng(file);
}

int Program::Run(const std::vector<std::string>& arguments, const Game& game) {
    Options options;
    std::optional<PlayedSession> session;
    try {
        options = Options::Parse(arguments);
        if (!options.play.empty())
            session.emplace(options.play);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "brannic: %s\n", error.what());
        return 2;
    }
    if (options.help) {
        std::fputs(Options::Help(), stdout);
        return 0;
    }

    AppEvents::quitting = false;
    Clock::simulated = options.Simulated();
    Random::SeedAll(options.seeded     ? options.seed
                    : Clock::simulated ? 1
                                       : uint64_t(Time::now().time_since_epoch().count()));
    // Simulated runs repeat, so they neither read nor leave traces.
    if (Clock::simulated)
        Preferences::DeleteAll();
    else
        Preferences::Use(Preferences::DefaultFile());

    bool pictures = !options.pictures.empty() || (session && session->TakesPictures());
    RendererOptions rendering;
    rendering.display = !options.headless ? Display::window
                        : pictures        ? Display::offscreen
                                          : Display::none;
    rendering.width = options.width;
    rendering.height = options.height;
    Renderer renderer(rendering);
    if (!options.headless && renderer.GetDisplay() != Display::window) {
        std::fputs("brannic: no window can be opened here; --headless plays without one\n", stderr);
        return 1;
    }
    UseRenderer(&renderer);
    Screen::SetSize(renderer.Size());
    if (!options.headless)
        AudioDevice::Open();

    played = session ? &*session : nullptr;
    JoinLoop();

    Loop::Restart();
    Loop::measureSteps = !options.report.empty();
    int exitCode = 0;
    int objectsAtStart = -1;
    try {
        game.start(options);
        size_t nextPicture = 0;
        auto due = Time::now(), before = due;
        while (!AppEvents::quitting) {
            auto now = Time::now();
            Loop::Frame(std::chrono::duration<double>(now - before).count());
            before = now;
            if (objectsAtStart < 0 && Clock::RealTime() >= 1)
                objectsAtStart = Scenes::CountObjects();
            for (; nextPicture < options.pictures.size() &&
                   options.pictures[nextPicture].at <= Clock::RealTime() + 1e-6;
                 ++nextPicture)
                if (!SavePicture(options.pictures[nextPicture].file))
                    exitCode = 1;
            if (options.seconds > 0 && Clock::RealTime() >= options.seconds - 1e-6)
                break;
            if (session && session->Ended())
                break;
            Pace(due, options);
        }
        if (session && !session->Ended())
            Log::Error("the played session was cut short");
        if (session && (session->Failed() || !session->Ended()))
            exitCode = 1;
        AppEvents::eventQuit();
    } catch (const std::exception& error) {
        Log::Write(LogLevel::exception, error.what());
        exitCode = 1;
    }
    if (!options.report.empty() && !WriteReport(options, game, std::max(0, objectsAtStart))) {
        Log::Error("the report could not be written to " + options.report);
        exitCode = 1;
    }
    Loop::Restart();
    AudioDevice::Close();
    UseRenderer(nullptr);
    return exitCode;
}
