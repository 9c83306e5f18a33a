#pragma once

#include <optional>
#include <string>

#include "engine/loop/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/framework/RewardView.h"

class CharacterCsvData;
class CharacterSimple;
class CostumeCsvData;
class EquipmentCsvData;
class SkillCsvData;
struct CraftInfo;
struct EquipmentInfo;

// The square that shows one thing the player owns, wins or pays: equipment, a currency with its
// amount, a skill, a costume, a hero. A click explains it in a bubble, unless it can be selected.
// Its templates are `ui/Item`, `ui/Item/Selectable` and `ui/Item/WithHero`, of any size.
class Item : public RewardView {
    COMPONENT(Item, RewardView, imageBack, imageFrame, imageIcon, imageLock, characterSimple,
              imageSlot, textLevel, textCount, textSubRank, textSubRankClone, textRewardTime,
              imageSelected, imageBetter, button, imageNotice, fxResult, fxResultRare, fxResultEpic,
              fxResultLegend, fxResultMythic, resultRankUp, imgGroup, imgInnerGroup, rareGlow,
              plainFrame, emptyFrame)
    REQUIRED(imageFrame, imageIcon, imageSlot, textLevel, textCount, textSubRank, imgInnerGroup)
    ENUM_MEMBER(Type, Character, Craft, Equipment, Resource, PetInfo, Skill, Null)

    Ref<Image> imageBack, imageFrame, imageIcon, imageLock;
    Ref<CharacterSimple> characterSimple;  // none: a hero shows as a plain icon
    Ref<Image> imageSlot;                  // weapon, armor or accessory, on its parent's chip
    Ref<Label> textLevel, textCount, textSubRank, textSubRankClone, textRewardTime;
    Ref<SceneObject> imageSelected;
    Ref<SceneObject> imageBetter;  // an arrow: the chosen hero had better wear this
    Ref<Button> button;
    Ref<Image> imageNotice;
    // Effects around the result of a summon. Hiding the item switches all of them off; any content
    // switches `fxResult` on.
    Ref<SceneObject> fxResult, fxResultRare, fxResultEpic, fxResultLegend, fxResultMythic,
        resultRankUp;
    Ref<SceneObject> imgGroup;  // what shakes; none: the item's own object
    Ref<CanvasGroup> imgInnerGroup;
    Ref<SceneObject> rareGlow;  // shows behind equipment of rank S and better
    // The frames of content without a rank and of an empty item; unset, that of the lowest rank.
    const Sprite *plainFrame = nullptr, *emptyFrame = nullptr;

    Event<Item&> eventSelectItem;

    // --- what it shows
    Type type = Type::Null;
    VEKReward::Type rewardType = VEKReward::Type::none;
    EquipmentInfo* equipmentInfo = nullptr;
    const CraftInfo* craftInfo = nullptr;
    const SkillCsvData* skillCsvData = nullptr;
    const EquipmentCsvData* equipmentCsvData = nullptr;
    const CharacterCsvData* characterCsvData = nullptr;
    const CostumeCsvData* costumeCsvData = nullptr;
    std::optional<VEKReward> vekReward;  // only of a currency or ticket
    std::string tooltipStr;
    Vec3 _oriPos, _oriLocalPos;

    // An id that no table holds shows as the icon "none".
    void SetReward(const VEKReward& reward, const std::string& prefix = "") override;
    void SetReward(const VEKReward* reward, const std::string& prefix = "");  // null hides it
    void SetEquipmentInfo(EquipmentInfo* _i, bool turnOffImageSelected = true);
    void SetEquipmentCsvData(const std::string& uniqueId, int count, int level = 1);
    void SetEquipmentCsvData(const EquipmentCsvData* row, int count, int level = 1);
    // Stands for a piece of that rank which is not known yet.
    void SetSubRankEquipment(const std::string& subRank, int count);
    void SetSkillCsvData(const std::string& uniqueId, int count);
    void SetSkillCsvData(const SkillCsvData* row, int count);
    void SetCostumeCsvData(const CostumeCsvData* row);
    void SetCharacterCsvData(const CharacterCsvData* row);
    void SetResource(VEKReward::Type kind, int amount, const std::string& prefix = "",
                     const std::string& postFix = "");
    void SetResource(VEKReward::Type kind, double doubleAmount, const std::string& prefix = "");
    void SetResource(VEKReward::Type kind, const std::string& amountStr,
                     const std::string& prefix = "");
    void SetNull(bool turnOffImageSelected = true);
    void SetCraftInfo(const CraftInfo* _i) { craftInfo = _i; }
    void ResetTooltilStr();
    std::string Name() const;  // the first line of what explains it

    // --- looks
    void SetNormalColor(bool forceCloneMat = false) { SetGray(false, forceCloneMat); }
    void SetDisabledColor(bool forceCloneMat = false) { SetGray(true, forceCloneMat); }
    // A white flash and a shake. Played again, it keeps the delay of its first time.
    void ShowAppearAni(float delay, bool fade = false);
    void ShowAppear();
    void ResetAni();
    void ResetTween();
    void SetAlphaCanvasGroup(float alpha);
    void RefreshSaveOriPos();

    void OnClick();

    void OnCreated() override;
    void OnDisabled() override;

private:
    std::string Explanation() const;
    void Begin(const Sprite* icon, const Sprite* frame);
    // A face fills the cell up to its frame; a sign has room around it.
    void SetFace(bool isFace);
    void ShowUnknown(int count);
    void ShowCount(const std::string& text);
    void ShowRankLetters(std::string_view letters, Color color, float spacing);
    void ShowWearable(const EquipmentCsvData& row, int level);
    void SetGray(bool gray, bool forceCloneMat);

    // The labels' colours while the item is not greyed out; all but the rank's are white.
    Color textSubRankColor;
    Vec2 signMin, signMax;                                 // the icon's anchors in the template
    Tween appearAni1, appearAni2, appearAni3, appearAni4;  // fade, frame, icon, shake
};
