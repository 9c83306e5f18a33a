#pragma once

#include <functional>
#include <string>

#include "engine/base/Event.h"
#include "engine/math/Color.h"

class AttributeContainer;
class ChapterCsvData;
class VEKReward;

// What the stage asks of those who show it, play its music and ask the player. Nobody has to
// listen: a stage that nobody sees goes on the same way.
class StageView {
public:
    // By the name of the clip: "musicChapter1"; "victorySound".
    inline static Event<const std::string&> eventMusic;
    inline static Event<const std::string&> eventSound;

    struct Toast {
        std::string text;  // in the player's language
        float seconds = 3;
        Color color{1, 1, 1, 1};
        bool sound = true;
    };
    inline static Event<const Toast&> eventToast;
    // It is time for the next stage, and nobody goes there by itself; the toast says so too.
    inline static Event<> eventAdviseNext;
    // Won by a kill: gold, ingots, a thing.
    inline static Event<const VEKReward&> eventLoot;
    // Cleared for the first time: its rewards are worth a banner.
    inline static Event<const ChapterCsvData&> eventFirstClear;

    // A hero dissolves (true) or appears again.
    inline static Event<AttributeContainer&, bool> eventTeleportLook;
    inline static Event<> eventClearSpeechBubbles;
    inline static Event<> eventDisableFloatingTexts;
    inline static Event<> eventCloseAllFrames;

    struct Question {
        std::string title, text;
        std::function<void()> onConfirm;
    };
    inline static Event<const Question&> eventAsk;
    inline static Event<> eventCloseQuestion;  // it has lost its meaning
    inline static Event<const std::string&> eventOpenUrl;
    // For whoever counts where players get to; "arcade" or the number of a chapter.
    inline static Event<const std::string&> eventMilestone;
};
