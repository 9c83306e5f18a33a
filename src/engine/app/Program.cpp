#include "engine/app/Program.h"

#include <malloc.h>
#include <sys/mman.h>
#include <time.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <csignal>
#include <cstdio>
#include <fstream>
#include <optional>
#include <thread>
#include <utility>

#include "engine/app/PlayedSession.h"
#include "engine/app/Screen.h"
#include "engine/app/SessionLives.h"
#include "engine/audio/AudioDevice.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/gfx/Renderer.h"
#include "engine/input/Input.h"
#include "engine/input/WindowEvents.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Loop.h"
#include "engine/loop/SimulatedDate.h"
#include "engine/res/BrokenFile.h"
#include "engine/res/DataFolder.h"
#include "engine/res/Preferences.h"
#include "engine/res/Resources.h"
#include "engine/scene/Scene.h"
#include "engine/text/Fonts.h"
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
std::string brokenFile;  // what is wrong with it, until the player is shown that

// A slow machine shows fewer pictures, but the fight keeps its pace.
bool HasTimeToDraw() {
    constexpr double longestWait = 0.5;
    static double drawn = 0;
    double now = Clock::RealTime();
    if (Loop::IsBehind() && now >= drawn && now < drawn + longestWait)
        return false;
    drawn = now;
    return true;
}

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
    // While nobody can look, only frames that are saved need drawing.
    Loop::Add(Loop::Phase::draw, [] {
        if (current && current->GetDisplay() == Display::window && !WindowEvents::IsHidden() &&
            Clock::Frame() % std::max(1, Screen::drawInterval) == 0 && HasTimeToDraw())
            Program::DrawFrame(*current);
    });
}

// Waits until the next frame is due, at the speed that was asked for.
void Pace(Time::time_point& due, const Options& options) {
    if (options.speed < 0)
        return;
    // Hidden, a few frames are enough to keep the fight going.
    int frameRate = WindowEvents::IsHidden() ? 15 : std::max(1, Screen::targetFrameRate);
    double seconds =
        Clock::simulated ? Clock::Step / (options.speed > 0 ? options.speed : 1) : 1.0 / frameRate;
    due += std::chrono::duration_cast<Time::duration>(std::chrono::duration<double>(seconds));
    auto now = Time::now();
    if (due > now)
        std::this_thread::sleep_until(due);
    else
        due = now;
}

// Lives through frames until the run is over. Answers how many objects there were after a second.
int RunFrames(const Options& options, const Program::Game& game) {
    int objectsAtStart = 0;
    auto picture = options.pictures.begin();
    auto due = Time::now(), before = due;
    while (!AppEvents::quitting) {
        auto now = Time::now();
        Loop::Frame(std::chrono::duration<double>(now - before).count());
        before = now;
        if (!brokenFile.empty()) {
            Loop::Restart();
            game.showBrokenFile(options, std::exchange(brokenFile, {}));
        }
        if (objectsAtStart == 0 && Clock::RealTime() >= 1)
            objectsAtStart = Scenes::CountObjects();
        for (; picture != options.pictures.end() && picture->at <= Clock::RealTime() + 1e-6;
             ++picture)
            if (!Program::SavePicture(picture->file))
                Log::Error("no picture could be saved as " + picture->file);
        if (options.seconds > 0 && Clock::RealTime() >= options.seconds - 1e-6)
            break;
        if (played && played->Ended())
            break;
        Pace(due, options);
    }
    if (played && !played->Ended() && !(AppEvents::quitting && played->IsImprovising()))
        Log::Error("the played session was cut short");
    if (picture != options.pictures.end())
        Log::Error("the run was over before " + picture->file + " was due");
    return objectsAtStart;
}

void KeepPreferencesOnLeaving(bool left) {
    if (left)
        Preferences::Save();
}

// Makes the clocks, the dice and the preferences those of this run.
void Prepare(const Options& options) {
    AppEvents::quitting = false;
    Clock::simulated = options.Simulated();
    uint64_t seed = options.seeded     ? options.seed
                    : Clock::simulated ? 1
                                       : uint64_t(Time::now().time_since_epoch().count());
    Random::SeedAll(seed + std::max(0, options.life - 1));
    SimulatedDate::Restore();
    Log::KeepIn(DataFolder::Path() / "game.log");
    Preferences::Use(DataFolder::Path() / "preferences");
    JoinLoop();
    Loop::Restart();
    Loop::measureSteps = !options.report.empty();
    AppEvents::eventPause.Remove(KeepPreferencesOnLeaving);
    AppEvents::eventPause.Add(KeepPreferencesOnLeaving);
}

RendererOptions Rendering(const Options& options) {
    bool pictures = !options.pictures.empty() || (played && played->TakesPictures());
    RendererOptions rendering;
    rendering.display = !options.headless ? Display::window
                        : pictures        ? Display::offscreen
                                          : Display::none;
    rendering.width = options.width;
    rendering.height = options.height;
    rendering.samples = options.samples;
    return rendering;
}

// A game that draws fills some hundred megabytes as it starts, and the system takes longer to hand
// them out in small pages than the game takes to fill them. Room that is never used costs nothing.
void AskForLargePages() {
    constexpr int room = 512 << 20, largestPiece = 32 << 20, page = 4096;
    mallopt(M_MMAP_THRESHOLD, largestPiece);
    mallopt(M_TOP_PAD, room);
    const auto before = reinterpret_cast<uintptr_t>(sbrk(0)) / page * page;
    void* volatile piece = std::malloc(largestPiece / 2);  // makes the heap grow now
    madvise(reinterpret_cast<void*>(before), reinterpret_cast<uintptr_t>(sbrk(0)) - before,
            MADV_HUGEPAGE);
    std::free(piece);
}

// A player may have no terminal to read it in.
void TellInWindow(const Options& options, const std::string& problem) {
    if (!options.Simulated())
        WindowEvents::ShowLastWords(problem);
}

// Who closes the terminal behind the window closes the game, and not the power.
void LeaveWithTerminal() {
    if (std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN)
        std::signal(SIGHUP, SIG_IGN);
}

// Without it, all buttons would be blank.
void RequireFont() {
    for (bool bold : {false, true})
        if (!Fonts::Shared().Face(0, bold))
            throw std::runtime_error("the font " + Fonts::Shared().MainFamily() +
                                     " is missing; install the package fonts-noto-cjk");
}

// Answers whether all went well.
bool Play(const Options& options, const Program::Game& game) {
    if (!options.headless)
        RequireFont();
    if (Rendering(options).display != Display::none)
        AskForLargePages();
    Renderer renderer(Rendering(options));
    if (!options.headless) {
        if (renderer.GetDisplay() != Display::window)
            throw std::runtime_error("no window can be opened here: " + renderer.WhyNoWindow() +
                                     ".\n--headless plays without one");
        WindowEvents::Dress(game.icon);
        LeaveWithTerminal();
        AudioDevice::Open();
    }
    Program::UseRenderer(&renderer);
    Program::isWatched = options.Watched();
    Screen::SetSize(renderer.Size());
    Prepare(options);

    int errorsBefore = Log::ErrorCount(), objectsAtStart = 0;
    bool ended = false;
    try {
        game.start(options);
        if (played)
            played->CheckSteps();
        objectsAtStart = RunFrames(options, game);
        AppEvents::eventQuit();
        ended = true;
    } catch (const std::exception& error) {
        Log::Write(LogLevel::exception, error.what());
        TellInWindow(options, error.what());
    }
    Preferences::Save();
    if (Clock::simulated) {
        SimulatedDate::skipped += played ? played->SecondsAway() : 0;
        SimulatedDate::Keep();
    }
    if (!options.report.empty() && !WriteReport(options, game, objectsAtStart))
        Log::Error("the report could not be written to " + options.report);
    Loop::Restart();
    Preferences::Use({});
    Log::KeepIn({});
    SimulatedDate::skipped = 0;
    AudioDevice::Close();
    Program::UseRenderer(nullptr);
    if (played)
        return ended && !played->Failed();
    // A player who lost the server for a while has still had a game that ended well.
    return ended && (!Clock::simulated || Log::ErrorCount() == errorsBefore);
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

void Program::DrawNow() {
    if (current && current->GetDisplay() == Display::window)
        DrawFrame(*current);
}

bool Program::SavePicture(const std::string& file) {
    if (!current || current->GetDisplay() == Display::none)
        return false;
    DrawFrame(*current);
    return current->ReadPicture().SavePng(file);
}

int Program::Run(const std::vector<std::string>& arguments, const Game& game) {
    int exitCode = 2;  // for what is wrong with the command itself
    std::optional<Options> parsed;
    try {
        const Options& options = parsed.emplace(Options::Parse(arguments));
        if (options.help) {
            std::fputs(Options::Help(), stdout);
            return 0;
        }
        std::optional<PlayedSession> session;
        if (!options.play.empty()) {
            SessionScript script(options.play);
            if (script.lives.size() > 1 && options.life == 0)
                return SessionLives::Play(script, options, arguments);
            session.emplace(script.lives.at(std::max(0, options.life - 1)), options.player,
                            options.doubleClicks);
        }
        exitCode = 1;
        // Simulated runs repeat, so unless they are told where, they neither read nor leave traces.
        bool usersOwn = options.data.empty() && !options.Simulated();
        std::optional<DataFolder> folder(usersOwn ? DataFolder::OfTheUser().string()
                                                  : options.data);
        bool canTell = options.Watched() && game.showBrokenFile;
        BrokenFile::endTheRun = [&](const std::string& problem) {
            if (std::exchange(canTell, false))
                brokenFile = problem;
            // The frame is lived to its end, without whatever needed the file.
            if (!brokenFile.empty())
                throw std::runtime_error(brokenFile);
            if (!options.headless)
                WindowEvents::ShowLastWords(problem);  // the page itself is broken
            folder.reset();
            std::_Exit(1);
        };
        played = session ? &*session : nullptr;
        if (Play(options, game))
            exitCode = 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "brannic: %s\n", error.what());
        if (parsed)
            TellInWindow(*parsed, error.what());
    }
    played = nullptr;
    brokenFile.clear();
    BrokenFile::endTheRun = nullptr;
    return exitCode;
}
