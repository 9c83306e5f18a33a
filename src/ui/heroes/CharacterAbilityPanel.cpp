/*
 * Shows the chosen hero's ability lines and runs the paid re-roll. OnClickModify fixes an
 * AbilityRoll, checks it and asks the server; once that agrees, Apply pays, draws and saves, and
 * OnAgreed redraws the panel and plays the effect. Lock clicks write straight into the hero's
 * flags, which the price and the next roll read.
 */
#include "ui/heroes/CharacterAbilityPanel.h"

#include "core/async/VnBehaviourExtension.h"
#include "core/io/FJson.h"
#include "core/log/Trace.h"
#include "core/present/TweenShortcuts.h"
#include "data/GameConst.h"
#include "data/tables/CharacterUpgradeCsvData.h"
#include "net/GameSaveDataManager.h"
#include "net/HttpNetworkManager.h"
#include "player/AttributeContainer.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/RankHelper.h"
#include "ui/framework/ServerRequest.h"
#include "ui/framework/UiSound.h"
#include "ui/heroes/AbilityRoll.h"
#include "ui/heroes/HeroWidgets.h"

REGISTER_COMPONENT(CharacterAbilityPanel)

namespace {
constexpr float effectSeconds = .3f, effectStep = .1f;

// A turn that is still running is dropped and the ring set upright, so quick repeats don't start
// from a slant. If the ring is disabled midway, the turn is completed at once.
void TurnOnce(SceneObject* ring, float delay) {
    Tweens::Kill(ring);
    ring->SetLocalRotation({});
    Tween::Make(
        effectSeconds, ClockKind::real, [] {},
        [ring](float t) { ring->SetLocalRotation(Quat::FromEuler({0, 0, 360 * t})); })
        .SetEase(Ease::InOutCubic)
        .SetDelay(delay)
        .SetTarget(ring)
        .Link(ring, TweenLink::completeOnDisable);
}

// Both tweens have the label as their target, so that ShowLines can end them with a single Kill.
// The label's object must carry a CanvasGroup.
void TypeIn(Label* line, float delay) {
    auto* group = line->GetComponent<CanvasGroup>();
    group->alpha = 0;
    TweenVnExtension::DOFade(group, 1, effectSeconds, ClockKind::real)
        .SetEase(Ease::OutCubic)
        .SetDelay(delay)
        .SetTarget(line)
        .Link(line->object, TweenLink::completeOnDisable);
    // The exchange hands the full text to the tween and leaves the label empty until typing
    // starts.
    TweenVnExtension::DOTMPText(line, std::exchange(line->text, ""), effectSeconds, true,
                                ClockKind::real)
        .SetDelay(delay)
        .SetTarget(line)
        .Link(line->object, TweenLink::completeOnDisable);
}
}  // namespace

void CharacterAbilityPanel::OnCreated() {
    for (Button* button : {buttonModify.Get(), buttonModifyDia.Get()})
        if (button)
            button->eventClick.Add(this, &CharacterAbilityPanel::OnClickModify);
    for (int i = 0; i < int(lockButtons.size()); ++i)
        lockButtons[size_t(i)]->eventClick.Add(this, [this, i] { OnClickLock(i); });
}

// With null the panel is detached: refreshes and clicks return at once.
void CharacterAbilityPanel::SetCurrentAttr(AttributeContainer* attr) {
    currentAttr = attr;
    RefreshInfo();
}

void CharacterAbilityPanel::RefreshInfo() {
    if (!currentAttr)
        return;
    // Lines beyond the number of labels are not counted.
    size_t count = std::min(currentAttr->characterInfo->abilities.size(), textStats.size());
    openInfo->SetActive(count == 0);
    for (Image* pattern : iconPatterns)
        pattern->object->SetActive(false);
    for (size_t i = 0; i < gems.size(); ++i)
        gems[i]->SetActive(i < count);
    for (size_t i = 0; i < lockButtons.size(); ++i) {
        lockButtons[i]->object->SetActive(i < count);
        // Hidden buttons are looked up too, so the hero needs a flag for every lock button, not
        // just for every line.
        ShowLock(i);
    }
    ShowLines();
    RefreshPrice();

    textRank->text = count == 0 ? "-" : GameConst::SimpleRankStrs[count];
    textRank->color =
        count == 0 ? RankHelper::GetColor(Rank::common) : GameConst::SimpleRankColors[count];
    // The two ends are handled first, so the rate table is read only for a grade that can still
    // rise. A rate of .05 is shown as 5.00%.
    if (count == 0)
        textRankUpRate->text = LC("<color=#00d8ff>100%</color> 확률로 어빌리티 획득");
    else if (count == AbilityRoll::maxLines)
        textRankUpRate->text = LC("최고 등급 달성");
    else
        textRankUpRate->text = Format(LC("<color=#00d8ff>{0}%</color> 확률로 등급 상승"),
                                      NumberText(GameConst::AbilityRankUpRates[count] * 100, "N2"));
}

void CharacterAbilityPanel::ShowLines() {
    for (size_t i = 0; i < textStats.size(); ++i) {
        // A line that is still being typed would write over the new one.
        Tweens::Kill(textStats[i], true);
        textStats[i]->object->SetActive(false);
        textMaxStats[i]->object->SetActive(false);
    }
    size_t shown = 0;
    for (const auto& [id, value] : currentAttr->characterInfo->abilities) {
        auto row = CharacterUpgradeCsvData::dict.find(id);
        // A line whose id is not in the table is passed over, and the next one takes its label, so
        // no gap appears.
        if (row == CharacterUpgradeCsvData::dict.end() || shown == textStats.size())
            continue;
        textStats[shown]->text = AbilityRoll::LineText(*row->second, value);
        textMaxStats[shown]->text = AbilityRoll::BestText(*row->second, value, int(shown));
        textStats[shown]->object->SetActive(true);
        textMaxStats[shown]->object->SetActive(true);
        ++shown;
    }
}

void CharacterAbilityPanel::ShowLock(size_t position) {
    // Only 1 means locked. A missing flag throws.
    bool locked = currentAttr->characterInfo->abilityLockedInfos.at(position) == 1;
    lockButtons[position]->GetComponent<Image>()->sprite = locked ? spriteLocked : spriteUnlocked;
}

int CharacterAbilityPanel::GetAbilityPrice() const {
    return AbilityRoll::PriceOf(*currentAttr->characterInfo);
}

void CharacterAbilityPanel::RefreshPrice() {
    int price = GetAbilityPrice();
    // OnClickModify refuses a price of 0, so a dash is shown in its place.
    textPrice->text = price == 0 ? "-" : NumberText(price, "N0");
}

// Handed to the request as its `allow` callback. The locks are included because the roll has
// already copied the flags, and a click in between would not count for it.
void CharacterAbilityPanel::SetButtonInteractables(bool value) {
    buttonModify->interactable = value;
    for (Button* button : lockButtons)
        button->interactable = value;
}

void CharacterAbilityPanel::OnClickLock(int idx) {
    if (!currentAttr)
        return;
    // A reference into the hero's own data: the price and the next roll see the change without any
    // further step.
    auto& flags = currentAttr->characterInfo->abilityLockedInfos;
    int& flag = flags.at(size_t(idx));
    flag = flag == 1 ? 0 : 1;
    ShowLock(size_t(idx));
    RefreshPrice();
    UiSound::Play(&AudioClips::toggleSound);
    GameSaveDataManager& saves = *GameSaveDataManager::instance;
    // The whole list of flags is stored under one key per hero, not the single flag.
    saves.SetString(Format("cu_{0}_abilityLockedInfos", currentAttr->UniqueId()),
                    FJson::Serialize(flags));
    saves.SaveToServerNow(false);
}

void CharacterAbilityPanel::OnClickModify() {
    if (!currentAttr)
        return;
    // The roll is a copy, so price and locks stay those of this click, whatever is chosen while
    // the server answers.
    AbilityRoll roll(*currentAttr->characterInfo,
                     CharacterUpgradeCsvData::typeListDict[CharacterUpgradeCsvData::Type::ability]);
    if (roll.price == 0)
        return AlertUI::Show("최소 1개 이상의 어빌리티 능력은 잠금을 풀어야 합니다.");
    if (User::instance->userInfo->abilityCoin < roll.price)
        return AlertUI::Show("어빌리티 티켓이 부족합니다.");
    // Draw would throw on a short pool, and by then the server would already have agreed.
    if (!roll.HasEnoughRows()) {
        vn::traceError("The upgrade table has too few ability rows; nothing is rolled.");
        return AlertUI::Show("어빌리티 재설정 실패.");
    }
    ServerRequest request{.action = "/checkUpdate",
                          .allow = [this](bool value) { SetButtonInteractables(value); },
                          .refused = ServerRequest::SayNothing,
                          .failed = ServerRequest::Logs("어빌리티 재설정 실패.")};
    // Hero and panel are held by Ref and tested when the answer comes. Apply stands before the
    // test of the panel, so the roll is paid and stored even if only the hero is left; the panel
    // is needed just for drawing.
    request.settle = [roll, hero = currentAttr, self = Ref(this)](const Json&) {
        if (hero && Apply(roll, *hero) && self)
            self->OnAgreed(*hero);
    };
    request.Send(this);
}

bool CharacterAbilityPanel::Apply(const AbilityRoll& roll, AttributeContainer& hero) {
    User& user = *User::instance;
    // Coins may have been spent while the request was under way, so the check of the click is
    // repeated before anything changes.
    if (user.userInfo->abilityCoin < roll.price)
        return false;
    AbilityRoll::Result result = roll.Draw();
    hero.characterInfo->abilities = result.lines;
    // Has to follow the new lines, or the stats would be worked out from the old ones.
    hero.RecalcStatWithUpgradeEvent();
    user.AddInt("abilityCoin", -roll.price);
    GameSaveDataManager& saves = *GameSaveDataManager::instance;
    saves.SetString(Format("cu_{0}_abilities", hero.UniqueId()), FJson::Serialize(result.lines));
    // This quest counts only rolls that added a line; the next one counts every paid roll.
    if (result.gradeRose)
        user.AddQuestCount(QuestMission::ability, 1);
    user.AddQuestCount(QuestMission::tryAbility, 1);
    // Sent after the payment, so `resource` is read once the price has been taken off.
    HttpNetworkManager::instance->ReqInfoUserLog({.eventName = "성장",
                                                  .type = "어빌리티",
                                                  .cause = "재설정",
                                                  .resourceType = "어빌리티 티켓",
                                                  .resource = double(user.userInfo->abilityCoin),
                                                  .resourceDelta = -double(roll.price),
                                                  .count = int(result.lines.size()),
                                                  .result = roll.Describe(result.lines)});
    // Comes last, so that lines, coins and quest counts are all set when the save is sent.
    saves.SaveToServerNow(false);
    return true;
}

void CharacterAbilityPanel::OnAgreed(AttributeContainer& hero) {
    // Must come before the effect, since TypeIn takes the text it types from the labels filled
    // here.
    RefreshInfo();
    // The player may have picked another hero or left the panel meanwhile; then only the sound is
    // played.
    if (&hero == currentAttr.Get() && IsActiveAndEnabled())
        ShowModifyEffectAni();
    else
        UiSound::Play(&AudioClips::abilityModifySound);
}

void CharacterAbilityPanel::ShowModifyEffectAni() {
    for (size_t i = 0; i < decoImgs.size(); ++i)
        TurnOnce(decoImgs[i], float(i) * effectStep);
    // The main image pops as the last ring starts: with three rings, after (3 - 1) * .1 = .2
    // seconds.
    VnDelayCallIgnoreTimescale(this, (float(decoImgs.size()) - 1) * effectStep,
                               [this] { HeroWidgets::Pop(decoImgMain); });
    // Lines start .1 seconds apart and take .3, so the third one is finished after .5 seconds.
    for (size_t i = 0; i < textStats.size(); ++i)
        if (textStats[i]->object->ActiveSelf())
            TypeIn(textStats[i], float(i) * effectStep);
    HeroWidgets::Restart(fxTry);
    UiSound::Play(&AudioClips::abilityModifySound);
}
