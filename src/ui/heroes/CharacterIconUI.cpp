/*
 * Fills a hero's picture from its table row and a few numbers, or clears it for an empty place.
 * SetData switches on the parts it fills, because SetNullData may have hidden them earlier on the
 * same object. Optional parts are tested for null, so a layout can do without them.
 */
#include "ui/heroes/CharacterIconUI.h"

#include "battle/units/CharacterIconSystem.h"
#include "core/present/EffectProperties.h"
#include "data/tables/CharacterCsvData.h"
#include "engine/text/Format.h"
#include "ui/framework/widgets/SlicedProgressBar.h"

REGISTER_COMPONENT(CharacterIconUI)

namespace {
// Ignores a missing part, so callers needn't test optional ones.
void Show(const Component* part, bool shown = true) {
    if (part)
        part->object->SetActive(shown);
}

// Dealers are split by attack type. Other roles give null, which the caller has to test.
const char* RoleIcon(const CharacterCsvData& row) {
    switch (row.rule) {
        case CharacterCsvData::Rule::tanker:
            return "ui_icon_tanker";
        case CharacterCsvData::Rule::healer:
            return "ui_icon_healer";
        case CharacterCsvData::Rule::dealer:
            return row.attackType == AttackType::physical ? "ui_icon_physical_attack"
                                                          : "ui_icon_magical_attack";
        default:
            return nullptr;
    }
}
}  // namespace

void CharacterIconUI::SetData(const std::string& name, int level, int grade, int upgrade, int, int,
                              float expRate) {
    // Throws for an id that is not in the table.
    const CharacterCsvData& row = *CharacterCsvData::dict.at(name);
    Show(icon);
    icon->sprite = CharacterIconSystem::GetEquipmentIcon(row.uniqueId);
    if (textLevel) {
        // A level below 1 hides the label, though its text is still written.
        Show(textLevel, level >= 1);
        // Level 30 reads "Lv.30", and with upgrade 2 "Lv.30+2", the addition in green.
        textLevel->text = upgrade < 1
                              ? Format("<size=70%>Lv.</size>{0}", level)
                              : Format(
                                    "<size=70%>Lv.</size>{0}<size=80%><color=#33ff33>+{1}</color>"
                                    "</size>",
                                    level, upgrade);
    }
    imageFrame->sprite = CharacterIconSystem::GetRankCharacterFrame(grade);
    Show(imageGrade);
    imageGrade->sprite = CharacterIconSystem::GetRankImageStr(grade);
    Show(imageLevelGradeFrame);
    if (expProgressBar) {
        Show(expProgressBar);
        expProgressBar->fillAmount = expRate;
    }
    if (imageElement) {
        Show(imageElement);
        // The icon is looked up by the enum's name, so renaming an element also changes the key.
        imageElement->sprite =
            CharacterIconSystem::GetElementCharacterIcon(std::string(EnumName(row.element)));
    }
    if (imageRule) {
        Show(imageRule);
        if (const char* role = RoleIcon(row))
            imageRule->sprite = CharacterIconSystem::GetEquipmentIcon(role);
    }
}

void CharacterIconUI::SetName(const std::string& name) {
    if (!textName)
        return;
    Show(textName);
    textName->text = name;
}

void CharacterIconUI::SetNullData() {
    for (const Component* part : std::initializer_list<const Component*>{
             icon, textPower, textLevel, imageGrade, imageLevelGradeFrame, textName, imageElement,
             imageRule, expProgressBar, textGrade})
        Show(part, false);
    // The frame is not hidden: an empty place keeps the frame of grade 1.
    imageFrame->sprite = CharacterIconSystem::GetRankCharacterFrame(1);
}

// Inactive pictures turn grey, and the portrait is also dimmed to 70%. The second argument is
// ignored.
void CharacterIconUI::SetColorActive(bool colorActive, bool) {
    for (Image* image : {icon.Get(), imageElement.Get(), imageRule.Get()})
        if (image)
            TweenVnExtension::SetGrayAmount(image, colorActive ? 0 : 1);
    icon->color = colorActive ? Color{1, 1, 1, 1} : Color{0.7f, 0.7f, 0.7f, 1};
}
