#pragma once

#include <functional>
#include <string>

#include "core/objects/VnObjectPool.h"
#include "ui/framework/SpeechBubbleUI.h"

class AttributeContainer;

// Shows short texts in bubbles over the interface and over the party. Where a scene has no bubbles,
// nothing shows and the answers are null.
class Tooltips : public Component {
    COMPONENT(Tooltips, Component, tooltipBubblePool, changeStatTooltipBubblePool,
              changeSkillStatTooltipBubblePool, speechBubbleUIPool, adventureGoldShowPos)
    REQUIRED(tooltipBubblePool, changeStatTooltipBubblePool, changeSkillStatTooltipBubblePool,
             speechBubbleUIPool)

    Ref<VnObjectPool> tooltipBubblePool;
    // Of these two only one bubble shows at a time.
    Ref<VnObjectPool> changeStatTooltipBubblePool, changeSkillStatTooltipBubblePool;
    Ref<VnObjectPool> speechBubbleUIPool;
    Ref<SceneObject> adventureGoldShowPos;
    static inline Ref<Tooltips> instance;

    // Positions are world positions of the interface: screen pixels.
    static SpeechBubbleUI* ShowTooltipBubble(const std::string& text, Vec3 position,
                                             float duration = 2);
    // Explains a widget that was tapped, from below.
    static SpeechBubbleUI* ShowFor(const SceneObject& widget, const std::string& text,
                                   float duration = 2);
    // Explains an icon from above, and follows it.
    static void ShowOver(SceneObject& icon, const std::string& text);
    static SpeechBubbleUI* ShowSpeechBubble(AttributeContainer& attr, const std::string& text,
                                            float speed, float showDuration,
                                            std::function<void()> callback = {});
    static void ClearSpeechBubble();
    // Over the widget of a stat that has changed, or at the position when there is none.
    static SpeechBubbleUI* ShowChangeStatTooltipBubble(const std::string& text, Vec3 position,
                                                       float dur, SceneObject* targetObj);
    static void ClearChangeStat();
    static SpeechBubbleUI* ShowChangeSkillStatTooltipBubble(const std::string& text, Vec3 position,
                                                            float dur, bool noTail = true);
    static SpeechBubbleUI* ShowAdventureGoldTooltip(const std::string& text);

    void OnCreated() override;

    // --- no caller in the game yet
    static void TestShowChangeStatTooltipBubble();  // shows a sample, for developers
};
