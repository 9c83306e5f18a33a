#pragma once

#include <string>
#include <vector>

#include "engine/math/Rect.h"
#include "engine/scene/Component.h"

class AttributeContainer;
class SpeechBubbleUI;

// What fighters call out stays readable, however many call at once: each call stands over the life
// bar of its fighter, and none on another call or on a hero's face. Of one fighter only the newest
// is drawn, and of a pack that calls the same only one. It belongs to the pool of their bubbles.
class SpeechCrowd : public Component {
    COMPONENT(SpeechCrowd, Component)

    void Add(SpeechBubbleUI& bubble, AttributeContainer& fighter, const std::string& text);

    void OnLateFrame() override;

private:
    struct Call {
        Ref<SpeechBubbleUI> bubble;
        Ref<AttributeContainer> fighter;
        std::string text;
        Vec2 size;       // of the whole text, in canvas units
        int place = -1;  // about the life bar, which it keeps while it can
    };
    static void Mute(Call& call);
    static void DropEnded(std::vector<Call>& calls);
    void Place(Call& call, std::vector<Rect>& taken, const std::vector<Rect>& heroes);

    std::vector<Call> calls;  // those that are drawn, heroes first
};
