/*
 * Keeps the display around a battle up to date, almost wholly by events. OnCreated collects the
 * portraits and subscribes to the stage and the user; OnStartGame then fills in the player's part,
 * and OnStart rebinds everything that belongs to a stage, including the portraits. Only the
 * elapsed time is polled, in OnLateFrame. The portraits and the upgrade panel share
 * currentCharacterButton, which has to agree with the hero the panel shows.
 */
#include "ui/battle/StageInfoUI.h"

#include "battle/stage/StageSystem.h"
#include "battle/units/CharacterIconSystem.h"
#include "battle/units/Life.h"
#include "core/present/EffectProperties.h"
#include "core/present/Sparkle.h"
#include "core/present/VnColor.h"
#include "data/tables/ChapterCsvData.h"
#include "data/tables/CharacterUpgradeCsvData.h"
#include "data/tables/EquipmentCsvData.h"
#include "data/text/LocalizeManager.h"
#include "data/text/NumberHelper.h"
#include "data/text/TimeHelper.h"
#include "engine/base/ProgramLoad.h"
#include "engine/text/Format.h"
#include "ui/framework/BackButtonManager.h"
#include "ui/framework/Tooltips.h"
#include "ui/framework/UiSound.h"

REGISTER_COMPONENT(StageInfoUI)

static const AtProgramLoad reset(100, [] { StageInfoUI::Instnace = nullptr; });

namespace {
// Null when the button has no portrait or the portrait has no icon, so callers must check.
Image* IconOf(const CharacterButton& button) {
    const CharacterSimple* portrait = button.characterSimple;
    return portrait && portrait->iconUI ? portrait->iconUI->icon.Get() : nullptr;
}

void ShowLiving(const CharacterButton& button, bool alive) {
    if (Image* icon = IconOf(button)) {
        TweenVnExtension::SetGrayAmount(icon, alive ? 0 : 1);
        icon->color = alive ? VnColor::White : VnColor::Gray;
    }
}
}  // namespace

void StageInfoUI::OnCreated() {
    for (CharacterButton* button : characterParent->GetComponentsInChildren<CharacterButton>())
        characters.emplace_back(button);
    // Without portraits the object neither becomes Instnace nor subscribes to anything.
    if (characters.empty())
        return;
    Instnace = this;
    for (CharacterButton* button : characters)
        button->eventClick.Add(this, &StageInfoUI::OnClickCharacter);
    buttonFever->eventClick.Add(this, [this] {
        Tooltips::ShowFor(*buttonFever->object,
                          LocalizeManager::GetString("팀이 챕터보다 강할수록 더 빨리 싸워요."));
    });

    StageSystem& stage = *StageSystem::instance;
    stage.eventStartStage.Add(this, &StageInfoUI::OnStart);
    stage.eventChangeWave.Add(this, &StageInfoUI::OnChangeWave);
    stage.eventChangeStageExp.Add(this, &StageInfoUI::OnChangeStageExp);
    stage.eventChangeStageLevel.Add(this, &StageInfoUI::OnChangeStageLevel);
    if (textKillCount)
        stage.eventChangeMonsterKillCount.Add(this, &StageInfoUI::OnChangeMonsterKillCount);
    User& user = *User::instance;
    user.EventChangeProfileImageId.Add(this, &StageInfoUI::OnChangeProfileImageId);
    // A new grade can change the frame around the picture, so the picture is refreshed as a whole.
    user.eventChangeCharacterGrade.Add(this, [this](AttributeContainer&) {
        OnChangeProfileImageId(User::instance->userInfo->profileImageId);
    });
    user.EventChangeNickName.Add(this, &StageInfoUI::RefreshNickname);
    user.eventChangePower.Add(this, &StageInfoUI::RefreshPower);
    // Both events are tied to this label: with no team level to show, the bubbles for changed
    // stats are left out as well.
    if (textTeamLevel) {
        user.eventChangeUpgrade.Add(this, &StageInfoUI::OnChangeUpgrade);
        user.eventChangeStat.Add(this, &StageInfoUI::OnChangeStat);
    }
    // The game may have started before this object was created. The event would then come too
    // late, so the player's part is filled in at once.
    if (user.started)
        OnStartGame();
    else
        user.eventStartGame.Add(this, &StageInfoUI::OnStartGame);
}

// --- the player

void StageInfoUI::OnStartGame() {
    User& user = *User::instance;
    // This handler is meant to run once; later changes arrive through the separate events.
    user.eventStartGame.Remove(this, &StageInfoUI::OnStartGame);
    OnChangeProfileImageId(user.userInfo->profileImageId);
    RefreshNickname(user.userInfo->userNickName);
    User::Powers powers = user.GetCharacterPowers();
    RefreshPower(powers.all, powers.best5, powers.best1);
    // Fills in the team level for the first time by acting as if this research had changed. It
    // takes effect only if the key's row is of the dungeon type; the level passed isn't used.
    OnChangeUpgrade("arcade", 0);
}

// An id without an icon counts as no choice. The fallback takes the first hero of the "chapter"
// team, so that team must not be empty.
std::string StageInfoUI::ProfileFace() {
    UserInfo& info = *User::instance->userInfo;
    return CharacterIconSystem::GetChracterIcon(info.profileImageId)
               ? info.profileImageId
               : info.GetTeamCharacters("chapter").front();
}

// The id passed is ignored and the face is worked out again from userInfo, so userInfo has to be
// up to date before this is called.
void StageInfoUI::OnChangeProfileImageId(const std::string&) {
    const User& user = *User::instance;
    std::string face = ProfileFace();
    imageProfile->sprite = CharacterIconSystem::GetChracterIcon(face);
    // The face may belong to a hero the player doesn't have; the frame then keeps its sprite.
    const AttributeContainer* hero = user.GetAttrByUniqueId(face);
    if (imageProfileFrame && hero)
        imageProfileFrame->sprite = CharacterIconSystem::GetRankCharacterFrame(hero->Grade());
}

void StageInfoUI::RefreshNickname(const std::string& nickname) {
    textUserNickname->text = nickname;
}

void StageInfoUI::RefreshPower(double powerAll, double, double) {
    textPower->text = NumberHelper::GetNumString(powerAll, 0);
}

// Only research of the dungeons raises the team.
void StageInfoUI::OnChangeUpgrade(const std::string& key, int) {
    auto row = CharacterUpgradeCsvData::dict.find(key);
    if (textTeamLevel && row != CharacterUpgradeCsvData::dict.end() &&
        row->second->type == CharacterUpgradeCsvData::Type::dungeon)
        textTeamLevel->text = std::to_string(User::instance->GetTeamLevel());
}

// --- the stage

void StageInfoUI::OnStart(const ChapterCsvData& chapter) {
    // Has to come before the portraits get new heroes, or the panel would stay open for a hero of
    // the previous stage.
    CloseUpgradePanel();
    csvData = &chapter;
    StageSystem& stage = *StageSystem::instance;
    textChapter->text = chapter.IsChapterDungeon()
                            ? Format("{0} {1}", chapter.name, stage.battleNum)
                            : chapter.name;
    // GetWaveText reads csvData, so this must follow its assignment above.
    OnChangeWave(stage.monsterWaveNum);
    ShowFever();
    const auto& party = stage.battleCharacters[0];
    // Portraits beyond the size of the party get no hero and are hidden.
    for (size_t i = 0; i < characters.size(); ++i)
        if (CharacterButton* button = characters[i])
            ShowHero(*button, i < party.size() ? party[i].Get() : nullptr);
}

void StageInfoUI::ShowFever() {
    float rate = StageSystem::instance->feverRate;
    // The small margin keeps rounding in the rate from showing the effect at a plain x1.00.
    bool fever = rate > 1.00001f;
    textFeverRate->text = Format("x{0:F2}", rate);
    textFeverRate->color = rate >= 2 ? Color{0, 1, 0, 1} : Color{1, 1, 1, 1};
    feverFxBack->SetActive(fever);
    feverFx->SetActive(fever);
    if (Graphic* image = buttonFever->targetGraphic)
        TweenVnExtension::SetGrayAmount(image, fever ? 0 : 1);
}

void StageInfoUI::ShowHero(CharacterButton& button, AttributeContainer* hero) {
    // Unsubscribes from the old hero while the button still knows it. Otherwise that hero's death
    // would go on being reported here, and a hero who stays for the next stage would be subscribed
    // twice.
    if (button.attributeContainer) {
        Life& life = *button.attributeContainer->life;
        life.eventDie.Remove(this, &StageInfoUI::OnDie);
        life.eventResurrect.Remove(this, &StageInfoUI::OnResurrect);
    }
    button.object->SetActive(hero != nullptr);
    button.SetAttributeContainer(hero);
    if (hero) {
        hero->life->eventDie.Add(this, &StageInfoUI::OnDie);
        hero->life->eventResurrect.Add(this, &StageInfoUI::OnResurrect);
    }
    // Clears the gray left by a hero who died on this portrait in the stage before.
    ShowLiving(button, true);
}

// The events pass only the Life, so the portrait is found by comparing addresses. A Life that no
// portrait shows changes nothing.
void StageInfoUI::ShowAlive(Life& life, bool alive) {
    for (const CharacterButton* button : characters)
        if (button && button->attributeContainer && button->attributeContainer->life.Get() == &life)
            ShowLiving(*button, alive);
}

std::string StageInfoUI::GetWaveText() const {
    if (!csvData)
        return "-";
    // With 10 waves needed, wave 4 reads 4/10. Wave 11 reads as the endless mode, except for a
    // world boss, where the count stays at 10/10.
    int need = csvData->GetNeedClearWave();
    bool beyond = need < currentWave;
    if (beyond && !csvData->IsChapterWorldBoss())
        return LocalizeManager::GetString("무한 모드");
    return Format(LocalizeManager::GetString("Wave {0}<color=#BABABA>/{1}</color>"),
                  beyond ? need : currentWave, need);
}

void StageInfoUI::OnChangeWave(int wave) {
    currentWave = wave;
    textWave->text = GetWaveText();
}

// 30 of 120 gives 0.25. The result isn't limited to 1 here.
float StageInfoUI::GetExpRate(float experience, int needExp) {
    return needExp > 0 ? experience / float(needExp) : 0;
}

void StageInfoUI::OnChangeStageExp(float experience) {
    float rate = GetExpRate(experience, StageSystem::instance->GetNeedExp());
    imageExpGaugeBack->fillAmount = rate;
    TweenVnExtension::DOSparkle(
        imageExpGaugeBack->object,
        {.duration = 0.3f, .scale = 1, .ease = Ease::InCubic, .ignoreTimeScale = true});
    // Stops a fill that is still running from an earlier gain, so that two tweens don't pull the
    // bar to different amounts. SetTarget below is what lets this call find it.
    Tweens::Kill(imageExpGauge);
    imageExpGauge->DOFillAmount(rate, 0.3f)
        .SetEase(Ease::OutCubic)
        .SetDelay(0.15f)
        .SetTarget(imageExpGauge);
}

void StageInfoUI::OnChangeStageLevel(int level, bool) {
    textLevel->text = Format("<color=#00ffff>Lv.</color>{0} <color=#BABABA>/{1}</color>", level,
                             StageSystem::instance->GetStageMaxLevel());
}

void StageInfoUI::OnChangeMonsterKillCount(int value) {
    textKillCount->text = std::to_string(value);
}

// The text is rebuilt only when the whole second changes: 59.9 still counts as 59. As
// elapsedIntTime starts at -1, second 0 is written too.
void StageInfoUI::OnLateFrame() {
    if (!StageSystem::instance)
        return;
    int seconds = int(StageSystem::instance->elapsedTime);
    if (seconds == elapsedIntTime)
        return;
    elapsedIntTime = seconds;
    textElapsedTime->text = TimeHelper::GetTimeString(seconds);
}

// --- the heroes

void StageInfoUI::CloseUpgradePanel() {
    if (!currentCharacterButton)
        return;
    if (currentCharacterButton->imageSelected)
        currentCharacterButton->imageSelected->SetActive(false);
    // Cleared before the panel is told, so that a nested call would return at the first check.
    currentCharacterButton = nullptr;
    if (simpleUpgradePanel)
        simpleUpgradePanel->SetAttributeContainer(nullptr);
}

void StageInfoUI::OnClickCharacter(CharacterButton& button) {
    UiSound::Play(&AudioClips::tabButtonSound);
    if (!simpleUpgradePanel)
        return;
    AttributeContainer* hero = button.attributeContainer;
    // A click on the hero whose panel is open closes it; a click on another hero moves the panel
    // there. This must be read before SetAttributeContainer below changes the panel's hero.
    bool wasOpen = simpleUpgradePanel->attributeContainer.Get() == hero;
    // Unmarks the previous portrait in either case. When that is the one just clicked, it is not
    // marked again.
    if (currentCharacterButton && currentCharacterButton->imageSelected)
        currentCharacterButton->imageSelected->SetActive(false);
    currentCharacterButton = wasOpen ? nullptr : &button;
    if (!wasOpen && button.imageSelected)
        button.imageSelected->SetActive(true);
    simpleUpgradePanel->SetAttributeContainer(wasOpen ? nullptr : hero);
    // Registers the closing step with the back button, also when the panel only moves to another
    // hero.
    if (!wasOpen)
        BackButtonManager::PartOpened(*simpleUpgradePanel->object, [this] { CloseUpgradePanel(); });
}

void StageInfoUI::OnChangeStat(const StatChanges& changes, AttributeContainer* unit,
                               const std::vector<std::string>* skills) {
    // A change that arrives now is dropped, not kept for later.
    if (!object->ActiveInHierarchy())  // behind a full screen
        return;
    for (const CharacterButton* button : characters) {
        if (!button || !unit || button->attributeContainer.Get() != unit)
            continue;
        std::string text = GetStringForChage(changes, skills);
        // Over the upper portraits there is no room, and the panel's keys are to stay free.
        const SceneObject* beside =
            simpleUpgradePanel && simpleUpgradePanel->attributeContainer.Get() == unit
                ? simpleUpgradePanel->object->Find("Changes")
                : nullptr;
        // The bubble goes to the "Changes" object of the panel if this hero's panel is open and
        // has one, otherwise to the portrait's icon. With neither, nothing is shown.
        if (beside)
            Tooltips::ShowChangeStatTooltipBubble(text, beside->Position(), 3, nullptr);
        else if (const Image* icon = IconOf(*button))
            Tooltips::ShowChangeStatTooltipBubble(text, icon->Position(), 3, button->object);
        return;
    }
}

// Stats come first, then the skills, each with "+1". Line breaks go only between entries, and with
// no changes the text is empty.
std::string StageInfoUI::GetStringForChage(const StatChanges& changes,
                                           const std::vector<std::string>* skills) {
    std::string lines;
    auto add = [&](const std::string& what, const std::string& change) {
        lines += (lines.empty() ? "" : "\n") + what + " " + change;
    };
    for (const auto& [type, value] : changes)
        add(EquipmentCsvData::GetAttributeTypeStr(type), GetColoredValue(type, value));
    if (skills)
        for (const std::string& skill : *skills)
            add(skill, "+1");
    return lines;
}

std::string StageInfoUI::GetColoredValue(AttributeType attributeType, double value) {
    // Both kinds are factors around 1, unlike the other stats, which are amounts around 0.
    bool lessIsBetter = AttributeContainer::IsOneBaseReduceAttribute(attributeType);
    if (lessIsBetter || AttributeContainer::IsOneBaseAttribute(attributeType)) {
        if (value == 1)
            return "x1";
        // Green means better for the hero. Where less is better, 0.9 gives true == true and is
        // green; for an ordinary factor 0.9 gives true == false and is red, while 1.1 is green.
        const char* color = (value < 1) == lessIsBetter ? "green" : "red";
        return Format("<color={0}>x{1:N2}</color>", color, value);
    }
    if (value == 0)
        return NumberHelper::GetNumString(0, 1);
    // The sign is written separately and the number passed without it, so -5 doesn't get two minus
    // signs.
    return Format("<color={0}>{1}{2}</color>", value > 0 ? "green" : "red", value > 0 ? "+" : "-",
                  NumberHelper::GetNumString(value > 0 ? value : -value, 1));
}
