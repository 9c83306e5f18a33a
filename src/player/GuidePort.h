#pragma once

#include <functional>

#include "data/tables/GuideCsvData.h"

// What the fight asks of the tutorial guide, which fills it in. Without a guide nobody is led.
struct GuidePort {
    using OpenEvent = GuideCsvData::OpenEvent;
    // The player has done what the lesson asked for.
    static inline std::function<void(OpenEvent next)> addGuideQuestIdx = [](OpenEvent) {};
    // Looks whether a lesson opens now.
    static inline std::function<void(OpenEvent)> refreshGuideQuest = [](OpenEvent) {};
    static inline std::function<bool()> isCompleteAll = [] { return true; };
    // How far the lesson that is open has been read.
    static inline std::function<int()> confirmedSpeechItemIdx = [] { return 0; };
    static inline std::function<int()> guideQuestIdx = [] { return 0; };
    // The fight stands still until the player has answered it.
    static inline std::function<bool()> holdsFight = [] { return false; };
};
