// What the screens of heroes cost without drawing, for a player with all heroes and a full storage:
// the slowest frame while each opens for the first time, and the slowest while its lists scroll
// from end to end.
// Promised: below 16 ms.

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <functional>

#include "app/BattleStart.h"
#include "data/tables/CharacterCsvData.h"
#include "engine/app/Screen.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollRect.h"
#include "player/User.h"
#include "ui/framework/BaseFrame.h"
#include "ui/heroes/PopupOrganizeTeam.h"
#include "ui/navigation/GotoUtil.h"

namespace {
// Frames in one measurement, and also the number of steps in which a list scrolls from end to end.
constexpr int frames = 40;

// In milliseconds, with the list of what would be drawn.
double SlowestFrame(const std::function<void(int)>& before) {
    using namespace std::chrono;
    // Shared by all calls and cleared in each frame, so it holds one frame's drawing at a time.
    static UiDrawList list;
    double slowest = 0;
    for (int frame = 0; frame < frames; ++frame) {
        auto began = steady_clock::now();
        // Runs inside the timing, so the work of opening or scrolling counts toward the frame that
        // it happens in.
        before(frame);
        Loop::Run(0.02);
        list.Clear();
        Canvas::DrawAll(list);
        slowest =
            std::max(slowest, duration<double, std::milli>(steady_clock::now() - began).count());
    }
    return slowest;
}

// Opens one screen, measures it, then scrolls each of its lists in turn and closes it. The path is
// looked up below the MasterCanvas and must lead to an object with a BaseFrame, as the result is
// used without a check.
void Measure(const char* path, const std::function<void(BaseFrame&)>& open) {
    BaseFrame& screen = *Scenes::Find("/MasterCanvas")->Find(path)->GetComponent<BaseFrame>();
    double opening = SlowestFrame([&](int frame) {
        // Opens in the first frame only; the other 39 catch work that the screen puts off until
        // later.
        if (frame == 0)
            open(screen);
    });
    std::printf("%-36s opens in %5.2f ms", path, opening);
    // Asked for after the opening, so lists that are made while the screen opens are found too.
    for (ScrollRect* scroll : screen.object->GetComponentsInChildren<ScrollRect>())
        std::printf(", scrolls in %5.2f ms", SlowestFrame([&](int frame) {
                        // Dividing by 39 makes the last frame reach exactly 1. Across goes from 0
                        // to 1 while upright goes from 1 to 0, so one formula serves lists of
                        // either direction.
                        float way = float(frame) / (frames - 1);
                        scroll->SetNormalizedPosition({way, 1 - way});
                    }));
    std::puts("");
    screen.SetOff();
    // Lets the closing play out, so that it doesn't weigh on the next screen's first frame.
    Loop::Run(0.5);
}
}  // namespace

int main() {
    Loop::Restart();
    Screen::SetSize({1280, 720});
    BattleStart::Open("collector");
    Loop::Run(1);
    for (const auto& [letter, rows] : CharacterCsvData::subRankDictList)
        for (const CharacterCsvData* row : rows)
            User::instance->PickCharacter(*row, 1);
    const auto& wearable = EquipmentCsvData::subRankEquipmentList;
    // Goes round the list again when it has fewer than 250 entries, so the storage gets its 250
    // pieces either way.
    for (size_t i = 0; i < 250; ++i)
        User::instance->PickEquipment(*wearable[i % wearable.size()], 1);
    // The result is dropped: these frames take up the work left by all the new heroes and
    // equipment, which would otherwise count toward the first screen.
    SlowestFrame([](int) {});
    for (const char* path :
         {"FrameGroup/HunterFrame", "FrameGroup/ResearchFrame", "FrameGroup/LibraryCharacterFrame",
          "FrameGroup/LibraryEquipmentFrame", "Popups/PopupAlchemy"})
        Measure(path, [](BaseFrame& screen) { screen.SetOn(); });
    // The research screen was already opened above, so these figures show the cost of going to
    // each tab, not of a first opening. The tabs are member functions, called on the shared
    // GotoUtil.
    for (auto tab : {&GotoUtil::Goto_ResearchFrame_Hunter, &GotoUtil::Goto_ResearchFrame_Dungeon,
                     &GotoUtil::Goto_ResearchFrame_Monster})
        Measure("FrameGroup/ResearchFrame", [tab](BaseFrame&) { (*GotoUtil::Instance.*tab)(); });
    Measure("Popups/PopupOrganizeTeam",
            [](BaseFrame&) { PopupOrganizeTeam::instance->SetType("chapter", 10300); });
}
