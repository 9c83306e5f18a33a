/*
 * Fills one square cell with a piece of equipment, a currency, a skill, a costume or a hero. The
 * setters look up a table row, clear the cell through Begin, then switch on the parts that content
 * needs and leave a text for the tooltip. Begin has to run first, since it also drops the row
 * pointers and hides the labels. SetReward picks the setter by the kind of reward and keeps a copy
 * of the reward itself for currencies. The rest is looks: greying, and four tweens that are kept
 * and restarted for the appearing effect and rewound when the cell is hidden.
 */
#include "ui/items/Item.h"

#include <algorithm>

#include "battle/units/CharacterIconSystem.h"
#include "core/present/EffectProperties.h"
#include "core/present/Sparkle.h"
#include "core/present/TweenShortcuts.h"
#include "core/present/VnColor.h"
#include "data/GameConst.h"
#include "data/tables/CharacterCsvData.h"
#include "data/tables/CostumeCsvData.h"
#include "data/tables/EquipmentCsvData.h"
#include "data/tables/SkillCsvData.h"
#include "data/text/NumberHelper.h"
#include "engine/ui/Mask.h"
#include "player/CharacterInfo.h"
#include "player/EquipmentInfo.h"
#include "presentation/view/ShakePosition.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/TextReward.h"
#include "ui/framework/Tooltips.h"
#include "ui/heroes/CharacterSimple.h"

REGISTER_COMPONENT(Item)

using namespace TweenVnExtension;
using Icons = CharacterIconSystem;

namespace {
// Frame and icon add their colour to the picture, so black leaves it as it is.
constexpr Color plainPicture{0, 0, 0, 1};
constexpr int firstRareRank = 8;  // S

// Many parts are optional in the templates, so a null part is passed over here and callers need no
// check.
void Show(SceneObject* part, bool shown) {
    if (part)
        part->SetActive(shown);
}
void Show(const Component* part, bool shown) { Show(part ? part->object : nullptr, shown); }

// The tables hold pointers to rows and Find returns a pointer to such an entry. An unknown id
// becomes a null row, which the setters show as unknown content.
template <class Map>
auto RowOf(const Map& table, const std::string& id) {
    auto* found = table.Find(id);
    return found ? *found : nullptr;
}

// Zero and negative counts give an empty text, which makes ShowCount hide the label; a count of 1
// is still written.
std::string CountText(int count) { return count < 1 ? "" : ToStringLC(count, "N0"); }

// A tween that is still alive is restarted instead of built again, so `delay` counts only the
// first time. White is added to the picture and blots it out until the tween takes the colour back
// down.
void Flash(Tween& flash, Image& image, float delay) {
    if (flash.IsActive()) {
        flash.Restart();
        image.color = VnColor::White;
        return;
    }
    flash = DOSparkleColorAdd(image.object, {.scale = 1,
                                             .ease = Ease::InBack,
                                             .delay = delay,
                                             .ignoreTimeScale = true,
                                             .maxScale = 1,
                                             .linkObject = false})
                .KeepWhenDone();
}
}  // namespace

void Item::OnCreated() {
    if (button)
        button->eventClick.Add(this, &Item::OnClick);
    // The hero view can have a button of its own. Its clicks take the same path, so a hero is
    // selected and explained like other content.
    if (Button* buttonCharacter =
            characterSimple ? characterSimple->GetComponent<Button>() : nullptr)
        buttonCharacter->eventClick.Add(this, &Item::OnClick);
}

void Item::OnDisabled() {
    for (SceneObject* effect :
         {fxResultMythic, fxResultLegend, fxResultEpic, fxResultRare, fxResult, resultRankUp})
        Show(effect, false);
    // A tween on this group may be cut off midway. Killing it leaves the alpha where it was, so it
    // is put back by hand, or the cell would come back half transparent.
    if (imgInnerGroup) {
        Tweens::Kill(imgInnerGroup);
        imgInnerGroup->alpha = 1;
    }
    ResetAni();
}

// A stored reward wins over `tooltipStr`, so a setter that writes its own text must also reset
// `vekReward`.
std::string Item::Explanation() const {
    return vekReward ? vekReward->GetShopRewardText() : tooltipStr;
}

std::string Item::Name() const {
    std::string text = Explanation();
    // Only a reward can fall back on the name of its kind; other content without a text has an
    // empty name.
    if (text.empty() && vekReward)
        return VEKReward::GetShopRewardName(vekReward->type);
    // Without a line break find returns npos, and substr then takes the whole text.
    return text.substr(0, text.find('\n'));
}

void Item::OnClick() {
    std::string text = Explanation();
    // A cell with a selection mark opens no bubble. The event below is sent in both cases.
    if (!imageSelected && !text.empty())
        Tooltips::ShowOver(*imageIcon->object, text);
    eventSelectItem(*this);
}

void Item::SetFace(bool isFace) {
    constexpr float rim = .06f;
    RectTransform& place = *imageIcon->object->rect;
    // The first call saves the template's anchors before they are overwritten; a zero `signMax`
    // means they are not saved yet. Begin calls this for each content, so a sign gets its own
    // place back after a face, which spans .06 to .94 of the cell.
    if (signMax == Vec2()) {
        signMin = place.AnchorMin();
        signMax = place.AnchorMax();
    }
    place.SetAnchors(isFace ? Vec2{rim, rim} : signMin, isFace ? Vec2{1 - rim, 1 - rim} : signMax);
    if (Mask* corners = imageIcon->GetComponent<Mask>())
        corners->enabled = isFace;
}

// Every content starts from a bare cell, so that nothing of the one before stays.
void Item::Begin(const Sprite* icon, const Sprite* frame) {
    imageIcon->sprite = icon;
    Show(imageIcon, icon);
    SetFace(false);
    imageFrame->sprite = frame ? frame : Icons::tierBaseFrame();
    Show(imageFrame, true);
    for (const Component* part : std::initializer_list<const Component*>{
             characterSimple, textLevel, textCount, textSubRank, textSubRankClone})
        Show(part, false);
    Show(imageSlot->object->Parent(), false);
    Show(rareGlow, false);
    Show(fxResult, true);
    // SetGray darkens these labels and hero fragments move the count to the left, so both are
    // undone here.
    textLevel->color = textCount->color = VnColor::White;
    textCount->align = TextAlign::right;
    // The setters assign their row after Begin, so at most one of these four is set.
    // `equipmentInfo` is left alone on purpose: SetEquipmentInfo stores it before Begin runs, and
    // clearing it here would lose the piece.
    skillCsvData = nullptr;
    equipmentCsvData = nullptr;
    characterCsvData = nullptr;
    costumeCsvData = nullptr;
}

void Item::ShowCount(const std::string& text) {
    textCount->text = text;
    Show(textCount, !text.empty());
}

void Item::ShowUnknown(int count) {
    Begin(Icons::GetEquipmentIcon("none"), plainFrame);
    ShowCount(CountText(count));
    ResetTooltilStr();
}

// The colour is remembered because SetGray derives both the grey and the normal look of these
// letters from it.
void Item::ShowRankLetters(std::string_view letters, Color color, float spacing) {
    textSubRankColor = color;
    for (Label* label : {textSubRank, textSubRankClone})
        if (label) {
            label->text = letters;
            label->color = color;
            label->characterSpacing = spacing;
            Show(label, true);
        }
}

void Item::ResetTooltilStr() {
    vekReward.reset();
    tooltipStr.clear();
}

void Item::SetReward(const VEKReward* reward, const std::string& prefix) {
    if (reward)
        SetReward(*reward, prefix);
    else
        object->SetActive(false);
}

void Item::SetReward(const VEKReward& reward, const std::string& prefix) {
    using Kind = VEKReward::Type;
    // A null reward may have hidden the cell earlier, so it is switched on again.
    object->SetActive(true);
    if (textRewardTime) {
        Show(textRewardTime, reward.rewardTime >= 1);
        textRewardTime->text = Format(LC("{0}분"), reward.rewardTime / 60);
    }
    switch (reward.type) {
        case Kind::craft:
            return;
        case Kind::costume:
            return SetCostumeCsvData(RowOf(CostumeCsvData::dict, reward.id));
        case Kind::skill:
            return SetSkillCsvData(reward.id, reward.amount);
        case Kind::equipment:
            // The id may be a rank instead of a piece; it must be caught before the table lookup,
            // which would show it as unknown.
            if (std::ranges::count(GameConst::EquipmentRankStrs, reward.id) > 0)
                return SetSubRankEquipment(reward.id, reward.amount);
            return SetEquipmentCsvData(reward.id, reward.amount);
        default:
            break;
    }
    // Gold and ingots can outgrow an int and then come in `doubleAmount`. An amount of 0 with a
    // doubleAmount of 5e12 shows the latter, the larger of the two; an amount of 300 with a
    // doubleAmount of 0 takes the int path.
    bool mayBeLarge = reward.type == Kind::gold || reward.type == Kind::ingot;
    if (mayBeLarge && (reward.amount < 1 || reward.doubleAmount != 0))
        SetResource(reward.type, std::max(double(reward.amount), reward.doubleAmount), prefix);
    else
        SetResource(reward.type, reward.amount, prefix);
    // SetResource does not touch the explanation, so it is replaced here. The kinds that returned
    // above have written their own text.
    tooltipStr.clear();
    vekReward = reward;
}

void Item::SetEquipmentInfo(EquipmentInfo* _i, bool turnOffImageSelected) {
    // The cell keeps a bare pointer and does not own the piece, which must outlive its stay here.
    equipmentInfo = _i;
    if (_i)
        SetEquipmentCsvData(_i->uniqueId, _i->count, _i->level);
    else
        SetNull(turnOffImageSelected);
}

void Item::SetEquipmentCsvData(const std::string& uniqueId, int count, int level) {
    SetEquipmentCsvData(RowOf(EquipmentCsvData::dict, uniqueId), count, level);
}

void Item::SetEquipmentCsvData(const EquipmentCsvData* row, int count, int level) {
    type = Type::Equipment;
    if (!row)
        return ShowUnknown(count);
    Begin(Icons::GetEquipmentIcon(row->uniqueId), Icons::GetRankFrameSubRank(row->subRank));
    equipmentCsvData = row;
    SetFace(CharacterCsvData::dict.Find(row->uniqueId));  // fragments of heroes, dolls of monsters
    if (row->IsEquipable())
        ShowWearable(*row, level);
    else
        ShowCount(CountText(count));
    if (row->type == EquipmentCsvData::Type::fragment) {
        // A fragment carries the id of its hero, which must be in the character table, or at()
        // throws. Both rank tables are read one entry further on: rank 2 uses entry 3.
        size_t rank = size_t(CharacterCsvData::dict.at(row->uniqueId)->rank) + 1;
        ShowRankLetters(GameConst::SimpleRankStrs.at(rank), GameConst::SimpleRankColors[rank], 0);
        textCount->align = TextAlign::left;
    }
    vekReward.reset();
    tooltipStr = row->GetTooltipString();
}

void Item::ShowWearable(const EquipmentCsvData& row, int level) {
    ShowRankLetters(row.subRank, GameConst::EquipmentRankColors.at(size_t(row.subRankIdx)), -15);
    // From level 100 on the prefix shrinks from 70% to 50%, which leaves more room for the third
    // digit.
    textLevel->text =
        Format(level < 100 ? "<size=70%>Lv.</size>{0}" : "<size=50%>Lv.</size>{0}", level);
    Show(textLevel, true);
    // The sprite's name is built from the name of the enum value, so renaming a slot changes which
    // picture is looked up.
    imageSlot->sprite = Icons::GetEquipmentIcon("ui_icon_" + std::string(EnumName(row.slot)));
    Show(imageSlot->object->Parent(), true);
    Show(rareGlow, row.subRankIdx >= firstRareRank);
}

void Item::SetSubRankEquipment(const std::string& subRank, int count) {
    type = Type::Equipment;
    Begin(Icons::GetEquipmentIcon("ui_icon_equipment_q"), Icons::GetRankFrameSubRank(subRank));
    // The count does not go through CountText, so a zero is not blanked here.
    ShowCount(ToStringLC(count, "N0"));
    vekReward.reset();
    tooltipStr = Format(LC("{0}급 장비"), subRank);
}

void Item::SetSkillCsvData(const std::string& uniqueId, int count) {
    // One skill id has a list of rows; the first stands for the skill. A missing id and an empty
    // list both end as unknown.
    auto* rows = SkillCsvData::listDict.Find(uniqueId);
    SetSkillCsvData(rows && !rows->empty() ? rows->front() : nullptr, count);
}

void Item::SetSkillCsvData(const SkillCsvData* row, int count) {
    type = Type::Skill;
    if (!row)
        return ShowUnknown(count);
    Begin(Icons::GetSkillIcon(row->uniqueIdStr), plainFrame);
    skillCsvData = row;
    ShowCount(CountText(count));
    vekReward.reset();
    tooltipStr = row->GetTooltipString(1);
}

void Item::SetCostumeCsvData(const CostumeCsvData* row) {
    if (!row)
        return ShowUnknown(0);
    const Sprite* icon = Icons::GetCostumeIcon(row->uniqueId);
    Begin(icon ? icon : Icons::GetEquipmentIcon("none"), plainFrame);
    costumeCsvData = row;
    vekReward.reset();
    // The row's description is itself a format string: "+{0}%" with a value of 5 becomes "+5%"
    // before it is put into the second line. The first line is what Name returns.
    tooltipStr = Format(LC("[꾸미기] {0}\n{1}"), row->name,
                        Format(LC("보유 효과 : {0}"), Format(row->desc, row->stat1Value)));
}

// Unlike the other row setters this one needs a row; null is not handled.
void Item::SetCharacterCsvData(const CharacterCsvData* row) {
    type = Type::Character;
    int grade = CharacterInfo::GetBaseGrade(*row);
    Begin(Icons::GetChracterIcon(row->uniqueId), Icons::GetRankCharacterFrame(grade));
    characterCsvData = row;
    SetFace(true);
    // With a hero view in the template, it takes the place of the icon and frame that Begin has
    // just shown.
    if (characterSimple) {
        Show(imageIcon, false);
        Show(imageFrame, false);
        Show(characterSimple, true);
        characterSimple->SetData(row->uniqueId, 1, grade, 0, 0, 0, 0);
    }
    vekReward.reset();
    tooltipStr = row->name;
}

void Item::SetResource(VEKReward::Type kind, int amount, const std::string& prefix,
                       const std::string& postFix) {
    std::string number = amount == 0 ? "" : ToStringLC(amount, "N0");
    // The prefix is already joined on, so it is not handed further, or it would appear twice. Zero
    // gives no text at all, and a negative amount stands without prefix and postfix.
    SetResource(kind, amount > 0 ? prefix + number + postFix : number);
}

void Item::SetResource(VEKReward::Type kind, double doubleAmount, const std::string& prefix) {
    std::string number = doubleAmount == 0 ? "" : NumberHelper::GetNumString(doubleAmount, 0);
    SetResource(kind, doubleAmount > 0 ? prefix + number : number);
}

void Item::SetResource(VEKReward::Type kind, const std::string& amountStr,
                       const std::string& prefix) {
    type = Type::Resource;
    rewardType = kind;
    const Sprite* icon = TextReward::Icon(kind);
    Begin(icon ? icon : Icons::GetEquipmentIcon("none"), plainFrame);
    ShowCount(amountStr.empty() ? "" : prefix + amountStr);
    // The back is drawn only if both the component and its object are on; SetNull switches the
    // object off.
    if (imageBack)
        imageBack->enabled = true;
    Show(imageBack, true);
    Show(textRewardTime, false);
    Show(imageNotice, false);
    Show(imageLock, false);
}

void Item::SetNull(bool turnOffImageSelected) {
    type = Type::Null;
    // Begin leaves this pointer alone, so emptying the cell has to clear it.
    equipmentInfo = nullptr;
    Begin(nullptr, emptyFrame);
    ResetTooltilStr();
    Show(imageBack, false);
    Show(imageNotice, false);
    if (turnOffImageSelected)
        Show(imageSelected, false);
}

void Item::SetGray(bool gray, bool forceCloneMat) {
    imageIcon->color = plainPicture;
    for (Image* image : {imageIcon, imageFrame})
        if (GetGrayAmount(image) != float(gray) || forceCloneMat)
            SetGrayAmount(image, gray, forceCloneMat);
    // The grey is worked out from the normal colour and not from the current one, so greying twice
    // still gives half brightness and not a quarter.
    auto paint = [gray](Label* label, Color normal) {
        if (label)
            label->color = gray ? VnColorExtenstion::MulValue(normal, .5f) : normal;
    };
    for (Label* label : {textLevel, textCount, textRewardTime})
        paint(label, VnColor::White);
    for (Label* label : {textSubRank, textSubRankClone})
        paint(label, textSubRankColor);
}

void Item::ShowAppearAni(float delay, bool fade) {
    // Rewinding first lets a repeated effect start from rest instead of from a half-shaken place.
    ResetTween();
    SetNormalColor();
    if (CanvasGroup* group = fade ? GetComponent<CanvasGroup>() : nullptr) {
        // The fade starts from the alpha the group has now, so it is seen only if the alpha was
        // lowered beforehand.
        if (appearAni1.IsActive())
            appearAni1.Restart();
        else
            appearAni1 = DOFade(group, 1, .2f, ClockKind::real).KeepWhenDone();
    }
    Flash(appearAni2, *imageFrame, delay);
    Flash(appearAni3, *imageIcon, delay);
    if (!imgGroup)
        imgGroup = object;
    if (appearAni4.IsActive())
        return appearAni4.Restart();
    appearAni4 = ShakePosition(imgGroup, .15f, ClockKind::real, {.strength = 1.5f});
    // The shake follows the flash by .15: with a delay of .3 it starts at .45, and two rounds of
    // .15 end at .75.
    appearAni4.SetEase(Ease::OutBack).SetDelay(delay + .15f).SetLoops(2).KeepWhenDone();
}

void Item::ShowAppear() {
    SetNormalColor();
    SetAlphaCanvasGroup(1);
}

void Item::ResetAni() {
    ResetTween();
    // This comes after the rewinding, which can put the alpha back to where a fade began.
    SetAlphaCanvasGroup(1);
}

void Item::ResetTween() {
    for (Tween* tween : {&appearAni1, &appearAni2, &appearAni3, &appearAni4})
        if (tween->IsPlaying())
            tween->Rewind();
    // Set after the rewinding, so that no white of a flash is left on the picture.
    for (Image* image : {imageFrame, imageIcon})
        if (image)
            image->color = plainPicture;
}

void Item::SetAlphaCanvasGroup(float alpha) {
    if (auto* group = GetComponent<CanvasGroup>())
        group->alpha = alpha;
}

void Item::RefreshSaveOriPos() {
    if (!imgGroup)
        imgGroup = object;
    // The world position is that of the part that shakes, the local one that of the item itself.
    // Call this at rest, or a shaken place is stored.
    _oriPos = imgGroup->Position();
    _oriLocalPos = object->LocalPosition();
}
