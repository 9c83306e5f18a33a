#pragma once

#include "engine/ui/CanvasGroup.h"
#include "ui/framework/widgets/Beckon.h"

class ChapterCsvData;

// The banner over the battle when the party has fallen in the fields: who fought, what helps, and
// that it no longer moves on by itself. Who isn't looking then sees it when the fight is seen
// again. From the defeat on the door to the heroes beckons while a member of the team can be
// raised, until a stage is won for the first time. Once all are, any victory will do. "Advance"
// beckons as soon as the party has outgrown its defeat, and whenever the fight is seen again.
class DefeatBanner : public Component {
    COMPONENT(DefeatBanner, Component, frame, objectRepeats, heroes, next)
    REQUIRED(frame, objectRepeats)

    Ref<SceneObject> frame;          // all that is seen
    Ref<SceneObject> objectRepeats;  // the line about "Advance"
    Ref<Beckon> heroes, next;

    void OnCreated() override;
    void OnFrame() override;

private:
    void OnDefeat();
    void OnFirstClear(const ChapterCsvData&);
    void OnClear(const ChapterCsvData& stage);
    void OnStartStage(const ChapterCsvData& stage);
    void Hide();
    void Show();
    void CallNext();

    float remainTime = 0;  // of the banner, counted only while it can be seen
    bool lost = false, couldAsk = false;
    double lookedAt = 0;
};
