#pragma once

#include "data/enums/RewardType.h"
#include "engine/loop/Routine.h"
#include "engine/ui/GridLayoutGroup.h"
#include "engine/ui/Toggle.h"
#include "ui/framework/BaseFrame.h"
#include "ui/framework/widgets/SlicedProgressBar.h"
#include "ui/items/Item.h"

class AlchemistInfoPanel;
class ResourceTooltip;
class SummonedCharacters;
class SummonPanel;

// What a summon has brought, slot after slot, and the buttons that pull again: once, or on and on
// until a hero of the chosen rank comes.
class PopupSummonResult : public BaseFrame {
    COMPONENT(PopupSummonResult, BaseFrame, buttonSummon1, buttonSummon11, buttonSummon34,
              textPrice1, textPrice11, textPrice34, textTitle1, textTitle11, textTitle34,
              imageSummonBoxPriceIcon11, imageSummonBoxPriceIcon34, buttonSellEquipment,
              alchemistInfoPanel, itemParent, gridLayoutGroup, textDia, textSummonBox,
              imageSummonBoxIcon, boxResourceTooltip, textTitle, textLevel, textExp, imageGauge,
              spriteGaugeCharacter, spriteGaugeEquipment, imageGaugeCeiling, textCeilingCount,
              toggleAuto, buttonAutoOptionPrev, buttonAutoOptionNext, textAutoOption,
              summonedCharacters, Frame, effectsBack, effectsFront, _showDuration1, _showDuration2,
              summonScale, turnOffShowEffectAni)
    REQUIRED(buttonSummon1, buttonSummon11, buttonSummon34, textPrice1, textPrice11, textPrice34,
             textTitle1, textTitle11, textTitle34, imageSummonBoxPriceIcon11,
             imageSummonBoxPriceIcon34, itemParent, gridLayoutGroup, textDia, textSummonBox,
             imageSummonBoxIcon, boxResourceTooltip, textTitle, textLevel, textExp, imageGauge,
             toggleAuto, buttonAutoOptionPrev, buttonAutoOptionNext, textAutoOption,
             summonedCharacters, Frame, effectsBack, effectsFront)
    ENUM_MEMBER(AutoOption, none, epic, legend, mythic)  // the lowest rank that ends the pulls

    Ref<Button> buttonSummon1, buttonSummon11, buttonSummon34, buttonSellEquipment;
    Ref<Label> textPrice1, textPrice11, textPrice34, textTitle1, textTitle11, textTitle34;
    Ref<Image> imageSummonBoxPriceIcon11, imageSummonBoxPriceIcon34;
    Ref<AlchemistInfoPanel> alchemistInfoPanel;
    Ref<SceneObject> itemParent, Frame;
    Ref<SceneObject> effectsBack, effectsFront;  // under and over the slots
    Ref<GridLayoutGroup> gridLayoutGroup;
    Ref<Label> textDia, textSummonBox, textTitle, textLevel, textExp, textCeilingCount;
    Ref<Image> imageSummonBoxIcon;
    Ref<ResourceTooltip> boxResourceTooltip;
    Ref<SlicedProgressBar> imageGauge, imageGaugeCeiling;
    const Sprite *spriteGaugeCharacter = nullptr, *spriteGaugeEquipment = nullptr;
    Ref<Toggle> toggleAuto;
    Ref<Button> buttonAutoOptionPrev, buttonAutoOptionNext;
    Ref<Label> textAutoOption;
    Ref<SummonedCharacters> summonedCharacters;

    float _showDuration1 = .5f;  // in which all results appear
    float _showDuration2 = .3f;  // after the last, until the reveal is over
    float summonScale = 2;       // of the light around a result
    bool turnOffShowEffectAni = false;

    std::vector<Ref<Item>> resultItems;
    int maxRank = -1, maxRankIdx = -1;  // a result that gets a fanfare, and its slot

    // A pull, in the order of calling.
    void SetSummonPanelAndSummonIdx(SummonPanel& panel, int idx);
    // A new hero has the count -1; one who is owned already became so many pieces.
    void SetResultCharacter(const CharacterCsvData& hero, int count, int idx);
    void SetResultEquipment(const std::string& uniqueId, int idx, bool isSold = false);
    void RefreshExpAndLevel(float aniTime);
    void SetReadyAni();
    void RefreshSaveOriPos();
    void ShowSummonAni(int seqIdx, int idx, int totalSeqCount);

    void StopAllEffects();
    bool IsAutoRunning() const;  // another pull follows by itself

    void SetButtonsInteractable(bool value) override;
    void OnClickClose() override;
    void OnCreated() override;
    void OnDisabled() override;

private:
    void ShowPullButton();
    void ArrangeSlots();
    void OnUpdateUserInfoInt(const std::string& key, int value);
    void OnClickSummon();
    void OnClickSell();
    void StepAutoOption(int step);
    void OnToggleAuto(bool on);
    Routine AutoClick(float firstWait, float loopTerm);
    float Pace() const;

    void Appear(int seqIdx, int idx, int totalSeqCount);
    void ShowSlotEffect(int idx);
    void PlayFanfare();
    void CompleteAni();
    void ResetAni();

    Ref<SummonPanel> summonPanel;
    int summonIdx = 0;
    RewardType summonBoxType = RewardType::none;
    AutoOption autoOption = AutoOption::none;  // of heroes; equipment never ends the pulls
    bool fastEquipment = false;
    bool stopByAutoOption = false, showedAni = false, maxSummonSoundStart = false;
    std::vector<Tween> delayCallTweens;
    std::vector<int> startedFxAniIdxs;
    RoutineHandle autoRoutine;
};
