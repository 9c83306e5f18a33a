/*
 * Draws the automatic battle buttons and carries out their taps. AutoButton holds the common part:
 * it takes the mode from Mode(), the words from Texts() and the effect from HasEffect(), while the
 * derived buttons decide what Toggle() does. AutoSwitch::eventChange, a new stage, guide progress
 * and closed frames all lead back to a redraw, so the buttons follow the settings and keep no
 * truth of their own.
 */
#include "ui/battle/ButtonAuto.h"

#include "battle/stage/StageSystem.h"
#include "battle/stage/StageView.h"
#include "core/async/VnBehaviourExtension.h"
#include "data/GameConst.h"
#include "data/tables/ChapterCsvData.h"
#include "engine/res/Preferences.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/BackButtonManager.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/widgets/Beckon.h"
#include "ui/guide/GuideManager.h"

REGISTER_COMPONENT(AutoButton)
REGISTER_COMPONENT(ButtonAuto)
REGISTER_COMPONENT(ButtonAutoSkill)
REGISTER_COMPONENT(ButtonAutoNext)
REGISTER_COMPONENT(ButtonAutoNextDungeon)

void AutoButton::OnCreated() {
    button->eventClick.Add(this, &AutoButton::OnClick);
    AutoSwitch::eventChange.Add(this, &AutoButton::RefreshInfo);
    StageSystem::instance->eventStartStage.Add(this, &AutoButton::OnStartStage);
    User::instance->eventStartGame.Add(this, [this] {
        // GuideManager is looked up only once the game has started, and its speech changes may
        // alter the lock.
        if (GuideManager::instance)
            GuideManager::instance->eventChangeConfirmedSpeechItemIdx.Add(
                this, [this](int) { RefreshInfo(); });
        RefreshInfo();
    });
    User::instance->EventUpdateUserInfoInt.Add(this, &AutoButton::OnUpdateUserInfoInt);
    if (BackButtonManager::instance)
        BackButtonManager::instance->eventChangeStack.Add(this, &AutoButton::OnChangeStack);
    RefreshInfo();
}

void AutoButton::OnClick() {
    // Toggle returns why it was refused; an empty string means that it went through.
    if (std::string refusal = Toggle(); !refusal.empty() && AlertUI::instance)
        AlertUI::instance->ShowAlert(refusal);
}

void AutoButton::RefreshLater() {
    // Waits a frame, and skips an inactive button altogether.
    if (object->ActiveInHierarchy())
        DONextFrame(this, [this] { RefreshInfo(); });
}

void AutoButton::OnChangeStack() {
    // The scene may be on its way out, with a frame still open.
    if (User::instance && User::instance->started && BackButtonManager::instance->IsClear())
        RefreshLater();
}

void AutoButton::OnUpdateUserInfoInt(const std::string& key, int) {
    if (key == "guideQuestIdx")
        RefreshInfo();
}

void AutoButton::RefreshInfo() {
    autoIdx = Mode();
    // Comes before the range check, so the padlock is right even when the mode can't be drawn.
    RefreshLock();
    // autoIdx indexes Texts(), so a mode outside 0 to 2 leaves the picture and words as they were.
    if (autoIdx < 0 || autoIdx > 2)
        return;
    // True only in a loaded chapter that is not a village; the particles of mode 2 depend on it.
    bool fights = StageSystem::instance && StageSystem::instance->currentChapterData &&
                  !StageSystem::instance->currentChapterData->IsChapterVillage();
    // Mode 0, or a mode without effect here, looks manual. Mode 2 uses the semi-automatic sprite
    // if there is one and otherwise falls back to the automatic one.
    imageButton->sprite = autoIdx == 0 || !HasEffect()     ? spriteManual
                          : autoIdx == 2 && spriteSemiAuto ? spriteSemiAuto
                                                           : spriteAuto;
    textState->text = LC(Texts()[size_t(autoIdx)]);
    if (particleAuto)
        particleAuto->SetActive(autoIdx == 1 && HasEffect());
    if (particleSemiAuto)
        particleSemiAuto->SetActive(autoIdx == 2 && fights);
}

void AutoButton::RefreshLock() {
    bool locked = IsLocked();
    if (objectLocked)
        objectLocked->SetActive(locked);
    if (!textForLockedColor)
        return;
    // The padlock takes the middle, the words lie on the rim.
    textForLockedColor->color = locked ? Color{0.5f, 0.5f, 0.5f, 1} : Color{1, 1, 1, 1};
    textForLockedColor->outlineWidth = locked ? 4 : 0;
    textForLockedColor->object->rect->SetAnchoredPosition({0, locked ? -36.f : 0.f});
}

// Outside the test character cheat this is always true; with the cheat it follows the switch.
bool ButtonAuto::IsAutoSkillSelectOn() const { return !GameConst::cheatUseTestChar || Mode() > 0; }

void ButtonAuto::SetFullAuto() {
    // Writes the setting directly, whatever it was before, and so has to announce the change
    // itself.
    Preferences::SetInt(AutoSwitch::battle.key, 1);
    AutoSwitch::eventChange();
}

std::string ButtonAuto::Toggle() {
    AutoSwitch::battle.Toggle();
    return {};
}

// It beckons as long as the toast stands that names it.
void ButtonAutoNext::OnCreated() {
    constexpr float toast = 6;
    // The base call keeps the click and refresh subscriptions that this override would otherwise
    // drop.
    AutoButton::OnCreated();
    StageView::eventAdviseNext.Add(this, [this] { GetComponent<Beckon>()->Call(toast); });
}

std::string ButtonAutoNext::Toggle() {
    // A length of 0 ends the beckoning, whatever Toggle then answers.
    GetComponent<Beckon>()->Call(0);  // it has been heard
    return AutoSwitch::ToggleAutoNext();
}

bool ButtonAutoNext::HasEffect() const {
    const StageSystem* stage = StageSystem::instance.Get();
    const ChapterCsvData* chapter = stage ? stage->currentChapterData : nullptr;
    // Only a field chapter with no next one makes the switch pointless. With no chapter loaded, or
    // outside the field, it counts as having an effect.
    return !chapter || !chapter->IsChapterField() || chapter->nextData;
}

void ButtonAutoNextDungeon::OnEnabled() {
    RefreshInfo();
    // The last ticket is never spent by itself.
    if (const ChapterCsvData* chapter = StageSystem::instance->currentChapterData)
        AutoSwitch::StopWithoutTickets(chapter->uniqueId);
}
