/*
 * Passes sounds on to whoever listens, and at program load switches the displays off and drops all
 * listeners.
 */
#include "battle/BattleView.h"

#include "engine/base/ProgramLoad.h"
#include "engine/base/Random.h"

void BattleView::PlaySound(SceneObject& at, const std::string& sound) {
    // Checked first, so a sound without a name or a listener draws nothing from Random::sights.
    if (!sound.empty() && !eventSound.Empty())
        eventSound(at, sound, Random::sights.Range(0.95f, 1.05f));
}

static const AtProgramLoad reset(100, [] {
    BattleView::fxOn = BattleView::numbersOn = false;
    BattleView::eventUnit.Clear();
    BattleView::eventNumber.Clear();
    BattleView::eventSpeechBubble.Clear();
    BattleView::eventSound.Clear();
});
