/*
 * Turns preferences, power saving and the display mode into the two switches that the fight reads.
 * Power saving or an unseen program turns both off, while showFx and showDamageText keep what the
 * player chose.
 */
#include "presentation/ViewSettings.h"

#include "battle/BattleView.h"
#include "core/present/TweenVnExtension.h"
#include "engine/app/Program.h"
#include "engine/base/ProgramLoad.h"
#include "engine/gfx/Renderer.h"
#include "engine/res/Preferences.h"

static const AtProgramLoad reset(100, [] {
    ViewSettings::showFx = ViewSettings::showDamageText = true;
    ViewSettings::eventChanged.Clear();
});

bool ViewSettings::IsUnseen() {
    Renderer* renderer = Program::GetRenderer();
    return renderer && renderer->GetDisplay() == Display::none && !Program::isWatched;
}

bool ViewSettings::IsPowerSaving() { return TweenVnExtension::isPowerSaving; }

void ViewSettings::SetPowerSaving(bool on) {
    TweenVnExtension::isPowerSaving = on;
    Refresh();
}

void ViewSettings::Refresh() {
    // A preference that was never written counts as 1, so as shown.
    showFx = showsEverything || Preferences::GetInt("__fx__", 1) > 0;
    showDamageText = showsEverything || Preferences::GetInt("__damageText__", 1) > 0;
    bool seen = !IsPowerSaving() && !IsUnseen();
    BattleView::fxOn = seen && showFx;
    BattleView::numbersOn = seen && showDamageText;
    // Raised last, so that listeners find all switches already set.
    eventChanged();
}
