/*
 * Shows what a pull has brought and starts the next one, by a click or by the AutoClick loop.
 * SetSummonPanelAndSummonIdx has to come first, since the rest reads summonPanel and summonIdx;
 * then the slots are filled, SetReadyAni opens the reveal and ShowSummonAni plans each slot. The
 * planned steps wait in delayCallTweens and end in Appear, which brings the slot, its light and
 * perhaps the fanfare. While showedAni is true a reveal is under way, and a click on a pull button
 * or on close completes it instead.
 */
#include "ui/summon/PopupSummonResult.h"

#include <algorithm>

#include "core/present/VnWidgetExtension.h"
#include "data/GameConst.h"
#include "data/tables/CharacterCsvData.h"
#include "player/User.h"
#include "ui/framework/ListEntries.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/ResourceUI.h"
#include "ui/framework/TextReward.h"
#include "ui/framework/UiSound.h"
#include "ui/framework/effects/FxUiEnchant.h"
#include "ui/items/AlchemistInfoPanel.h"
#include "ui/summon/SummonGauge.h"
#include "ui/summon/SummonPanel.h"
#include "ui/summon/SummonedCharacters.h"

REGISTER_COMPONENT(PopupSummonResult)

namespace {
// One for each class of result, from rare to mythic.
constexpr std::array fanfares{&AudioClips::summonsound_1, &AudioClips::summonsound_2,
                              &AudioClips::summonsound_3, &AudioClips::summonsound_4};

// Only a hero of exactly "A" has a light of its own; a hero of "AA" shares Summon_A with the
// pieces. A letter that isn't in the map gets Original.
FxUiEnchantType GradeEffect(const std::string& subRank, bool ofHeroes) {
    using enum FxUiEnchantType;
    static const std::map<std::string, FxUiEnchantType> effects{
        {"C", Summon_C},     {"B", Summon_B},         {"A", Summon_A}, {"AA", Summon_A},
        {"AAA", Summon_A},   {"AAA+", Summon_A},      {"S", Summon_S}, {"SS", Summon_SS},
        {"SSS", Summon_SSS}, {"SSS+", Summon_SSSPlus}};
    if (ofHeroes && subRank == "A")
        return Summon_A_Character;
    auto found = effects.find(subRank);
    return found == effects.end() ? Original : found->second;
}

// A slot that lacks one of the two marks is passed over.
void Mark(const Item& slot, bool isNew, bool isSold) {
    for (auto [name, value] : {std::pair("New", isNew), {"Cell/Sold", isSold}})
        if (SceneObject* mark = slot.object->Find(name))
            mark->SetActive(value);
}
}  // namespace

void PopupSummonResult::OnCreated() {
    // The slots are those that the scene already holds. The setters reach them with at(), so a
    // pull with more results than slots would throw.
    resultItems = ListEntries::Of<Item>(*itemParent);
    for (Button* button : {buttonSummon1, buttonSummon11, buttonSummon34})
        button->eventClick.Add(this, &PopupSummonResult::OnClickSummon);
    buttonAutoOptionPrev->eventClick.Add(this, [this] { StepAutoOption(-1); });
    buttonAutoOptionNext->eventClick.Add(this, [this] { StepAutoOption(1); });
    if (buttonSellEquipment)
        buttonSellEquipment->eventClick.Add(this, &PopupSummonResult::OnClickSell);
    toggleAuto->eventValueChanged.Add(this, &PopupSummonResult::OnToggleAuto);
    User::instance->EventUpdateUserInfoInt.Add(this, &PopupSummonResult::OnUpdateUserInfoInt);
    // Called once by hand, so that the dia are shown before they first change. There is no panel
    // yet, so the call ends after that label.
    OnUpdateUserInfoInt("cashDia", 0);
}

void PopupSummonResult::OnDisabled() {
    autoRoutine.Stop();
    if (toggleAuto)
        toggleAuto->SetSilently(false);
    // showedAni is left as it is: if a reveal was cut off here, the ResetAni at the start of the
    // next pull still puts its slots in order.
    for (Tween step : std::exchange(delayCallTweens, {}))
        step.Kill();
    if (summonPanel)
        StopAllEffects();
    // Automatic pulling has locked the buttons, and they must be usable when the popup opens
    // again.
    SetButtonsInteractable(true);
    BaseFrame::OnDisabled();
}

void PopupSummonResult::SetSummonPanelAndSummonIdx(SummonPanel& panel, int idx) {
    ResetAni();  // of the pull before, while its slots still hold it
    summonPanel = &panel;
    summonIdx = idx;
    stopByAutoOption = false;
    const SummonKind& kind = panel.Kind();
    bool heroes = kind.IsHeroes();
    textTitle->text = LC(kind.title);
    summonBoxType = kind.Box(idx);
    imageGauge->sprite = heroes ? spriteGaugeCharacter : spriteGaugeEquipment;
    // The choice outlives a change of panel. Epic and legend wait unused while equipment is
    // pulled, but after mythic the heroes begin again at none.
    if (!heroes && autoOption == AutoOption::mythic)
        autoOption = AutoOption::none;
    // A step of 0 changes no choice and plays no sound; it only writes the label that suits this
    // kind of summon.
    StepAutoOption(0);
    for (Button* arrow : {buttonAutoOptionPrev, buttonAutoOptionNext})
        arrow->quick = heroes;  // of two paces a double click would choose the old one again
    if (imageGaugeCeiling)
        imageGaugeCeiling->object->Parent()->SetActive(heroes);
    if (buttonSellEquipment)
        buttonSellEquipment->object->SetActive(!heroes);

    textSummonBox->object->Parent()->SetActive(idx > 0);
    textSummonBox->text = ToStringLC(panel.GetSummonBox(idx), "N0");
    imageSummonBoxIcon->sprite = TextReward::Icon(summonBoxType);
    boxResourceTooltip->type = summonBoxType;
    ShowPullButton();
    ArrangeSlots();
    RefreshExpAndLevel(0);
    // The effects are shared, so their two layers are pointed at this popup before a slot lights
    // up.
    if (FxUiEnchant* effects = FxUiEnchant::Instance) {
        effects->effectUIBack = effectsBack;
        effects->effectUIFront = effectsFront;
    }
}

// Leaves one of the three pull buttons visible and prices it. A summon box goes before dia: with 3
// boxes left the price reads 1 beside the box's icon, with none it is the kind's price beside the
// dia icon. The single pull has no icon to change.
void PopupSummonResult::ShowPullButton() {
    const std::array buttons{buttonSummon1, buttonSummon11, buttonSummon34};
    const std::array titles{textTitle1, textTitle11, textTitle34};
    const std::array priceTexts{textPrice1, textPrice11, textPrice34};
    constexpr std::array scouts{"1회 영입", "10회 영입", "50회 영입"};
    constexpr std::array summons{"1회 소환", "10회 소환", "50회 소환"};
    size_t idx = size_t(summonIdx);
    for (size_t i = 0; i < buttons.size(); ++i)
        buttons[i]->object->SetActive(i == idx);
    const SummonKind& kind = summonPanel->Kind();
    bool box = summonPanel->GetSummonBox(summonIdx) > 0;
    titles[idx]->text = LC((kind.IsHeroes() ? scouts : summons)[idx]);
    priceTexts[idx]->text = ToStringLC(box ? 1 : kind.Prices()[idx], "N0");
    if (idx > 0)
        (idx == 1 ? imageSummonBoxPriceIcon11 : imageSummonBoxPriceIcon34)->sprite =
            TextReward::Icon(box ? summonBoxType : RewardType::dia);
}

void PopupSummonResult::ArrangeSlots() {
    bool many = summonIdx == 2;
    // A single result needs a grid that can have one row.
    gridLayoutGroup->constraint =
        summonIdx == 1 ? GridConstraint::fixedRowCount : GridConstraint::flexible;
    gridLayoutGroup->constraintCount = many ? 10 : 2;
    gridLayoutGroup->spacing = many ? Vec2{-10, -22} : Vec2{64, 64};
    float scale = many ? 1 : 1.3f;
    float side = many ? 82 : 102;  // fifty slots overlap, so their cells are smaller
    // All slots are hidden here; the setters show again just those that receive a result.
    for (Item* slot : resultItems) {
        slot->imgInnerGroup->object->rect->SetSizeDelta({side, side});
        slot->object->SetActive(false);
        slot->object->SetLocalScale({scale, scale, scale});
    }
}

void PopupSummonResult::SetResultCharacter(const CharacterCsvData& hero, int count, int idx) {
    Item& slot = *resultItems.at(size_t(idx));
    // A new hero fills the slot as a character, one already owned as pieces. ShowSlotEffect later
    // tells them apart by the slot's type.
    if (count == -1)
        slot.SetCharacterCsvData(&hero);
    else
        slot.SetEquipmentCsvData(hero.uniqueId, count, 1);
    Mark(slot, count == -1, false);
    slot.object->SetActive(true);
    // AutoOption counts from none as 0, so epic (1) stops at rank values from 3 up and legend (2)
    // from 4 up. Once the flag is set, IsAutoRunning is false and the remaining heroes of the pull
    // skip this test.
    if (IsAutoRunning() && autoOption != AutoOption::none && int(hero.rank) > int(autoOption) + 1)
        stopByAutoOption = true;
}

void PopupSummonResult::SetResultEquipment(const std::string& uniqueId, int idx, bool isSold) {
    Item& slot = *resultItems.at(size_t(idx));
    slot.SetEquipmentCsvData(uniqueId, 0, 1);
    Mark(slot, false, isSold);
    slot.object->SetActive(true);
}

void PopupSummonResult::RefreshExpAndLevel(float aniTime) {
    const User& user = *User::instance;
    const SummonKind& kind = summonPanel->Kind();
    int level = kind.ShownLevel(user.GetSummonLevel(summonPanel->type));
    textLevel->text = Format("Lv.{0}", level);
    ShowSummonGauge(*imageGauge, *textExp, user.GetSummonExp(summonPanel->type),
                    kind.NeedExp(level), aniTime);
    if (imageGaugeCeiling)
        ShowSummonGauge(*imageGaugeCeiling, *textCeilingCount, user.userInfo->ceilingCount,
                        GameConst::MaxCeilingCount, aniTime);
}

void PopupSummonResult::OnUpdateUserInfoInt(const std::string& key, int value) {
    // Either key changes the sum of both kinds, so the label reads AllDia and not the value passed
    // in.
    if (key == "dia" || key == "cashDia")
        textDia->text = ToStringLC(User::instance->userInfo->AllDia(), "N0");
    if (!summonPanel)
        return;
    const SummonKind& kind = summonPanel->Kind();
    if (key == EnumName(summonBoxType)) {
        textSummonBox->text = ToStringLC(value, "N0");
        // The last box may be gone, or a first one come, which changes the price and its icon.
        ShowPullButton();
    } else if (key == "ceilingCount" || key == kind.LevelKey() || key == kind.ExpKey())
        RefreshExpAndLevel(.3f);
}

// --- The reveal

void PopupSummonResult::SetReadyAni() {
    // Has to come before showedAni is set, as ResetAni does nothing unless a reveal was open.
    ResetAni();
    // Each slot may light up once in a reveal; without this the slots lit in the last pull would
    // stay dark.
    startedFxAniIdxs.clear();
    showedAni = true;
}

void PopupSummonResult::RefreshSaveOriPos() {
    for (Item* slot : resultItems)
        slot->RefreshSaveOriPos();
}

// Who waits for rare heroes sees the others faster, and who waits for nobody may see all of them
// so.
float PopupSummonResult::Pace() const {
    if (!IsAutoRunning())
        return 1;
    if (!summonPanel->Kind().IsHeroes())
        return fastEquipment ? .75f : 1;
    return autoOption == AutoOption::mythic ? .5f : autoOption == AutoOption::legend ? .75f : 1;
}

void PopupSummonResult::ShowSummonAni(int seqIdx, int idx, int totalSeqCount) {
    maxSummonSoundStart = false;
    // The slot is active already, so it is made transparent until its turn comes.
    resultItems.at(size_t(idx))->SetAlphaCanvasGroup(0);
    if (turnOffShowEffectAni) {
        RefreshSaveOriPos();
        Appear(seqIdx, idx, totalSeqCount);
        showedAni = false;
        return;
    }
    auto schedule = [this](float delay, std::function<void()> step) {
        delayCallTweens.push_back(
            Tween::Call(delay, ClockKind::real, std::move(step)).SetTarget(this));
    };
    // With the default times, ten results and a pace of 1, number 4 appears after 4 / 10 * .5 = .2
    // seconds. The last, number 9, comes at .45 and the reveal is over at .75.
    float delay = float(seqIdx) / float(totalSeqCount) * _showDuration1 * Pace();
    schedule(delay, [=, this] { Appear(seqIdx, idx, totalSeqCount); });
    // Only the last of the sequence plans the end, so seqIdx has to run up to totalSeqCount - 1.
    // Otherwise showedAni stays true until something resets it.
    if (seqIdx + 1 == totalSeqCount)
        schedule(delay + _showDuration2 * Pace(), [this] {
            showedAni = false;
            delayCallTweens.clear();
        });
}

void PopupSummonResult::Appear(int seqIdx, int idx, int totalSeqCount) {
    Item& slot = *resultItems[size_t(idx)];
    if (turnOffShowEffectAni)
        slot.ShowAppear();
    else
        slot.ShowAppearAni(0, true);
    // The sound is thinned out: ten results play it at 0 and 5, fifty at 0, 12, 24, 36 and 48.
    if (seqIdx % (totalSeqCount < 12 ? 5 : 12) == 0)
        UiSound::Play(&AudioClips::summonSound);
    ShowSlotEffect(idx);
    // Compared with the slot and not with its turn, since the two numbers are passed separately.
    if (idx == maxRankIdx)
        PlayFanfare();
}

void PopupSummonResult::ShowSlotEffect(int idx) {
    Item& slot = *resultItems[size_t(idx)];
    bool isHero = slot.type == Item::Type::Character;
    FxUiEnchant* effects = FxUiEnchant::Instance;
    // A late answer's light would shine through the sale that has been opened since.
    bool isCovered = alchemistInfoPanel && alchemistInfoPanel->object->ActiveInHierarchy();
    if (turnOffShowEffectAni || !effects || (!isHero && slot.type != Item::Type::Equipment) ||
        isCovered || std::ranges::count(startedFxAniIdxs, idx))
        return;
    // Noted only when the light really starts. A slot refused above, for instance while the sale
    // covers it, can still be lit by a later call.
    startedFxAniIdxs.push_back(idx);
    slot.RefreshSaveOriPos();  // the popup may have been on its way in
    bool many = summonIdx == 2;
    // This light is the same for each result; the second one below depends on the rank letter and
    // is left out for the lowest.
    effects->UIEnchantEffect(-2, 1, many ? .77f : 1, Color(), slot._oriPos, 0,
                             FxUiEnchantType::ItemIconEffect);

    Rank rank = isHero ? slot.characterCsvData->rank : slot.equipmentCsvData->rank;
    const std::string& subRank =
        isHero ? slot.characterCsvData->subRank : slot.equipmentCsvData->subRank;
    if (subRank == "D" || subRank == "F" || int(rank) < 1)
        return;
    // With summonScale at 2, a hero among ten gets 2 * 1.2 * 1.2 = 2.88 and a piece among fifty 2
    // * 1 * .923 = 1.846.
    float scale = summonScale * (isHero ? 1.2f : 1) * (many ? .923f : 1.2f);
    effects->UIEnchantEffect(-2, 1, scale, Color(), slot._oriPos, 0,
                             GradeEffect(subRank, summonPanel->Kind().IsHeroes()));
}

void PopupSummonResult::PlayFanfare() {
    // The flag is set by the first call, whatever the rank, so Appear and CompleteAni together
    // play one fanfare at most. Rank 2 takes the first sound, rank 5 the fourth; ranks outside
    // that range stay silent.
    if (!std::exchange(maxSummonSoundStart, true) && maxRank >= 2 && maxRank <= 5)
        UiSound::Play(fanfares[size_t(maxRank - 2)]);
}

void PopupSummonResult::CompleteAni() {
    // The show of the summoned characters goes first: while it is open, the click skips that and
    // leaves the slots alone.
    if (summonedCharacters->object->ActiveSelf())
        return summonedCharacters->Skip();
    // All lights start before ResetAni ends the planned steps. Should one of those still reach
    // ShowSlotEffect, startedFxAniIdxs keeps it from lighting the slot twice.
    for (size_t idx = 0; idx < resultItems.size(); ++idx)
        if (resultItems[idx]->object->ActiveSelf())
            ShowSlotEffect(int(idx));
    if (maxRankIdx != -1)
        PlayFanfare();
    ResetAni();
}

void PopupSummonResult::ResetAni() {
    if (!showedAni)
        return;
    // The list is emptied before the loop, because the last planned step clears delayCallTweens
    // itself and must not do so to the vector being walked through.
    for (Tween step : std::exchange(delayCallTweens, {}))
        step.Kill(true);
    for (Item* slot : resultItems)
        slot->ResetAni();
    showedAni = false;
}

void PopupSummonResult::StopAllEffects() {
    if (FxUiEnchant::Instance)
        FxUiEnchant::Instance->StopAllEffects();
    // The fanfares are stopped too, so that one from the last pull doesn't sound into the next.
    if (AudioClips* clips = AudioClips::Instance)
        for (UiSound::Moment fanfare : fanfares)
            AudioClips::StopForUI(clips->*fanfare);
}

// --- Pulling again

void PopupSummonResult::OnClickSummon() {
    // A click during the reveal spends nothing; it takes another one to pull.
    if (showedAni)
        return CompleteAni();
    // The checks run from left to right and end at the first that fails, so the price is looked at
    // only when the inventory has passed.
    if (!summonPanel->SummonButton(summonIdx)->interactable ||
        !summonPanel->CheckInventory(summonCounts[size_t(summonIdx)]) ||
        !summonPanel->CheckBoxOrPrice(summonIdx))
        return;
    // The new banner lies behind the results.
    if (!summonPanel->CheckBanner())
        return OnClickClose();
    StopAllEffects();
    summonPanel->ReqSummon(summonIdx);
}

void PopupSummonResult::OnClickSell() {
    toggleAuto->Set(false);  // behind the sale nobody would see what it costs
    ResetAni();
    StopAllEffects();  // they would sparkle through the cauldron
    alchemistInfoPanel->Open();
}

void PopupSummonResult::StepAutoOption(int step) {
    // Nobody who can be recruited is mythic, so the last one promises no end.
    constexpr std::array stops{"멈추지 않음", "<color=#5CB8FF>B급</color> 이상이면 멈춤",
                               "<color=#C56CFF>A급</color> 이상이면 멈춤",
                               "멈추지 않음 (가장 빠름)"};
    constexpr int options = int(stops.size());
    if (!summonPanel || summonPanel->Kind().IsHeroes()) {
        // Adding the number of options keeps a step back from going negative: from none, (0 - 1 +
        // 4) % 4 gives 3, the last one.
        autoOption = AutoOption((int(autoOption) + step + options) % options);
        textAutoOption->text = LC(stops.at(size_t(autoOption)));
    } else {
        // With just two paces, either arrow switches to the other.
        if (step != 0)
            fastEquipment = !fastEquipment;
        textAutoOption->text = LC(fastEquipment ? "빠른 속도" : "보통 속도");
    }
    if (step != 0)
        UiSound::Play(&AudioClips::costumeSelectSound);
}

bool PopupSummonResult::IsAutoRunning() const {
    // The label counts as well: while it is hidden, nothing runs automatically, even if the toggle
    // is on.
    return textAutoOption->object->ActiveInHierarchy() && toggleAuto->IsOn() && !stopByAutoOption;
}

void PopupSummonResult::OnToggleAuto(bool on) {
    SetButtonsInteractable(!on);
    stopByAutoOption = false;
    // A loop that still runs is stopped before another starts, so there are never two that pull.
    autoRoutine.Stop();
    if (on)
        autoRoutine = StartRoutine(AutoClick(.1f, .3f));
}

Routine PopupSummonResult::AutoClick(float firstWait, float loopTerm) {
    co_await Seconds(firstWait, ClockKind::real);
    while (true) {
        // The panel's button serves as the sign that another pull may be sent, so the loop waits
        // here frame by frame.
        while (!summonPanel->buttonSummon1->interactable)
            co_await NextFrame();
        // Asked after the wait, so that a stop set by the results of the last pull is seen before
        // another is paid for.
        if (stopByAutoOption || !summonPanel->CheckBanner() ||
            !summonPanel->CheckBoxOrPrice(summonIdx))
            break;
        StopAllEffects();
        summonPanel->ReqSummon(summonIdx, true);
        // Leaves time for the whole reveal and a pause. With the default times that is (.5 + .3) *
        // 1 + .3 = 1.1 seconds at the normal pace and .7 at the fastest. Pace is asked anew each
        // round, so a changed option counts from the next wait on.
        co_await Seconds((_showDuration1 + _showDuration2) * Pace() + loopTerm, ClockKind::real);
    }
    // Whatever ended the loop, the toggle goes off, and OnToggleAuto then unlocks the buttons. It
    // also stops this very routine, so no further work belongs after this line.
    toggleAuto->Set(false);
}

void PopupSummonResult::SetButtonsInteractable(bool value) {
    BaseFrame::SetButtonsInteractable(value);
    for (Button* button : {buttonSummon1, buttonSummon11, buttonSummon34})
        if (button)
            VnWidgetExtension::SetInteractableExt(button, value);
}

void PopupSummonResult::OnClickClose() {
    if (toggleAuto->IsOn())
        autoRoutine.Stop();
    // During the reveal a click on close only completes it, and the popup stays open with the
    // results in view.
    if (showedAni)
        return CompleteAni();
    if (toggleAuto->IsOn())
        return;
    StopAllEffects();
    BaseFrame::OnClickClose();
}
