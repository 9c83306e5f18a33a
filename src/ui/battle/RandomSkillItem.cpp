/*
 * Draws one offered skill, as a card or as the note's line, and plays its effects. SetSkillInfo
 * keeps the card it was given, and RefreshStar later looks the skill up again through it, so the
 * info must be set first. Appearing and being selected each start effects on the same surfaces,
 * and ResetEffect clears them before the item is dealt again.
 */
#include "ui/battle/RandomSkillItem.h"

#include "battle/skills/Skill.h"
#include "battle/stage/StageSystem.h"
#include "battle/units/CharacterIconSystem.h"
#include "core/present/EffectAnimations.h"
#include "core/present/Sparkle.h"
#include "core/present/VnColor.h"
#include "data/GameConst.h"
#include "data/tables/CharacterCsvData.h"
#include "data/tables/SkillCsvData.h"
#include "player/AttributeContainer.h"
#include "ui/framework/LocalizeString.h"

REGISTER_COMPONENT(RandomSkillItem)

namespace {
constexpr Color ivory{1, 1, 0.94f, 1};
}

void RandomSkillItem::OnCreated() {
    button = GetComponent<Button>();
    button->eventClick.Add(this, [this] { eventOnClick(*this); });
    // Child i of parentStar stands for level i + 1, so the children must lie in the order in which
    // they fill.
    for (SceneObject* star : parentStar->Children())
        imageStars.emplace_back(star->GetComponent<Image>());
}

void RandomSkillItem::SetSkillInfo(const SkillPick::Card& card) {
    // With this cheat on, the item keeps whatever it showed before.
    if (GameConst::cheatUseTestChar)
        return;
    randomSkillInfo = card;
    // A hero index outside the party throws here, before anything is drawn.
    const AttributeContainer& hero =
        *StageSystem::instance->battleCharacters[0].at(size_t(card.characterIdx));
    const Skill& skill = SkillPick::instance->SkillOf(card);
    const std::string& heroId = hero.Name();
    imageCharacter->sprite = CharacterIconSystem::GetChracterIcon(heroId);
    if (imageElement)
        imageElement->sprite =
            CharacterIconSystem::GetElementCharacterIcon(EnumName(hero.csvData->element));
    textSkillName->text = LC(skill.skillName);
    // Kept as a member because PopupRandomSkill reads the upgrade text from it when the card is
    // chosen.
    skillCsvData = SkillCsvData::listDict.at(heroId).at(size_t(card.skillIdx));
    textDesc->text = skillCsvData->GetDesc(&hero, &skill, false);
    if (textGain) {
        textGain->text = skillCsvData->GetGainDesc(skill);
        // Without a gain to tell, the label's parent is hidden too, so no empty frame is left.
        textGain->object->Parent()->SetActive(!textGain->text.empty());
    }
    RefreshStar();
    // Level 0 means not yet learned, as the offer is shown before the choice raises it.
    objectNew->SetActive(skill.randomLevel == 0);
}

// Stars that the hero brought along have a colour of their own.
void RandomSkillItem::RefreshStar() {
    const Skill& skill = SkillPick::instance->SkillOf(randomSkillInfo);
    for (int i = 0; i < int(imageStars.size()); ++i) {
        // With a base level of 2 and a level of 3, the first two stars get the hero's own icon,
        // the third the ordinary one, and the rest are hidden.
        imageStars[size_t(i)]->sprite = CharacterIconSystem::GetUIIcon(
            i < skill.randomBaseLevel ? "ui_icon_star_3" : "ui_icon_star_1");
        imageStars[size_t(i)]->object->SetActive(i < skill.randomLevel);
    }
}

// One list for all effects, so that ResetEffect clears the same images that the others light up.
std::array<Image*, 3> RandomSkillItem::Surfaces() const {
    return {background, imgDescBackground, imageCharacter};
}

void RandomSkillItem::ShowSelectEffect(float duration) {
    // The skill has gained its level by now, so the new star shows together with the effect.
    RefreshStar();
    for (Image* image : Surfaces())
        TweenVnExtension::DOShineStart(image, duration, ivory, 0, 0.166f, 2, false);
    TweenVnExtension::DOSparkle(background->object, {.scale = 1,
                                                     .color = VnColor::White,
                                                     .targetFlashAmount = 0.75f,
                                                     .ease = Ease::InExpo,
                                                     .ignoreTimeScale = true});
    ShowWhiteEffect();
    // The chosen one rises out of the row.
    Ref<SceneObject> card = object;
    // Rises 14 units from where the card stands, in 0.1 s of real time. The card's object is the
    // target, so Tweens::Kill on it can end the rise before another movement begins.
    Tween::To([card] { return card->LocalPosition(); },
              [card](Vec3 place) { card->SetLocalPosition(place); },
              object->LocalPosition() + Vec3{0, 14, 0}, 0.1f, ClockKind::real)
        .SetEase(Ease::OutCubic)
        .SetTarget(object)
        .Link(object);
}

void RandomSkillItem::ResetEffect() {
    for (Image* image : Surfaces()) {
        // The running shine is stopped before the flash is set to 0, or it could write its own
        // value again.
        TweenVnExtension::DOShineStop(image);
        TweenVnExtension::SetFlashColor(image, VnColor::White);
        TweenVnExtension::SetFlashAmount(image, 0);
    }
    imgSelected->SetActive(false);
}

// Runs on real time like the dealing of the cards, so the two stay together when the game is
// slowed.
void RandomSkillItem::ShowAppearEffect(float duration) {
    for (Image* image : Surfaces())
        TweenVnExtension::DOSparkle(image->object, {.duration = duration,
                                                    .scale = 1,
                                                    .color = VnColor::White,
                                                    .ease = Ease::InCubic,
                                                    .ignoreTimeScale = true});
}
