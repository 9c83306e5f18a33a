// What a whole frame of the running game costs when five heroes fight a hundred monsters, with
// gauges, numbers and the interface of the battle, without drawing and drawn by the machine:
//
//   FrameBenchmark [RECORD] [picture.png]
//
// RECORD is a player's in assets/records; "tutorial-done" fights in the forest, "harbour" at the
// docks. Promised: below 4 ms without drawing, below 300 draw calls; drawn by the software driver
// 25 frames a second in the forest and 30 at the docks.

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <string>
#include <vector>

#include "app/BattleStart.h"
#include "battle/stage/StageSystem.h"
#include "engine/app/Program.h"
#include "engine/gfx/Renderer.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Loop.h"
#include "engine/scene/SceneObject.h"
#include "player/AttributeContainer.h"

namespace {
constexpr double arrival = 6, measured = 10, end = 14;  // seconds of the game
constexpr size_t crowd = 100;

double Now() {
    using namespace std::chrono;
    return duration<double, std::milli>(steady_clock::now().time_since_epoch()).count();
}

void MakeHardToKill(AttributeContainer& unit) {
    unit.SetStatValue(ValueType::Multiply1Buff, AttributeType::life, 1e6);
    unit.Reset(true, false);
}

// Waves upon waves, until the stage is full.
void FillStage() {
    StageSystem& stage = *StageSystem::instance;
    auto& monsters = stage.battleCharacters[1];
    while (monsters.size() < crowd) {
        stage.currentTeamMemberCount[1] = 0;
        stage.monsterWaveNum = 1;
        stage.SpawnMonsters();
    }
    stage.currentTeamMemberCount[1] = int(monsters.size());
    for (auto& team : stage.battleCharacters)
        for (const auto& unit : team)
            MakeHardToKill(*unit);
}

struct Run {
    bool drawn = false;
    Renderer* renderer = nullptr;
    std::vector<double> frames;  // milliseconds
    double began = 0;
    FrameCounts counts;

    void Frame() {
        double time = Clock::RealTime();
        if (began > 0 && time > measured)
            frames.push_back(Now() - began);
        if (time >= arrival && StageSystem::instance->battleCharacters[1].size() < crowd)
            FillStage();
        began = Now();
    }
    void Draw() {
        if (Clock::RealTime() < measured)
            return;
        Program::DrawFrame(*renderer);
        counts = renderer->Counts();
        // Reading waits until the driver is done with the frame.
        if (drawn)
            renderer->ReadPicture();
    }
};
Run* running = nullptr;

void Measure(const std::string& record, bool drawn, const std::string& picture) {
    Run run;
    run.drawn = drawn;
    running = &run;
    Program::Game game;
    game.start = [&](const Options&) {
        run.renderer = Program::GetRenderer();
        // Without a picture the game would leave out all that is only seen.
        if (!drawn)
            Program::UseRenderer(nullptr);
        BattleStart::Open(record);
    };
    std::vector<std::string> options{"--headless", "--speed", "max", "--seconds",
                                     std::to_string(end)};
    if (drawn)
        options.insert(options.end(), {"--picture", std::to_string(end) + ":" + picture});
    Program::Run(options, game);
    running = nullptr;
    if (run.frames.empty())
        return;
    std::sort(run.frames.begin(), run.frames.end());
    double median = run.frames[run.frames.size() / 2];
    std::printf("%-14s %s %6.2f ms a frame, %.2f at the 99th percentile; %d figures, %d draws\n",
                record.c_str(), drawn ? "drawn  " : "undrawn", median,
                run.frames[run.frames.size() * 99 / 100], run.counts.figures, run.counts.drawCalls);
}
}  // namespace

int main(int count, char** words) {
    std::string record = count > 1 ? words[1] : "tutorial-done";
    std::string picture = count > 2 ? words[2] : "build/frame.png";
    Loop::Add(Loop::Phase::input, [] {
        if (running)
            running->Frame();
    });
    Loop::Add(Loop::Phase::draw, [] {
        if (running)
            running->Draw();
    });
    Measure(record, false, picture);
    Measure(record, true, picture);
}
