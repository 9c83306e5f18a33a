/*
 * Shows the offer that SkillPick holds and tells it which card was tapped. SkillPick's events lead
 * the way: an offer deals the cards or fills the note, a choice marks the card, and the close
 * sends that card to its hero or just shuts the popup. Automatic choice and the reasons to wait
 * can change while an offer stands, so OnFrame compares them with what is shown. A flight may
 * still be running when the next offer comes, so ShowRandomSkills stops it and restores the looks
 * first.
 */
#include "ui/battle/PopupRandomSkill.h"

#include <algorithm>

#include "battle/skills/Skill.h"
#include "battle/stage/AutoSwitch.h"
#include "battle/stage/StageSystem.h"
#include "core/async/DelayCall.h"
#include "core/objects/DeviceServices.h"
#include "core/objects/Lookup.h"
#include "data/GameConst.h"
#include "data/tables/SkillCsvData.h"
#include "engine/loop/Clock.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/HorizontalLayoutGroup.h"
#include "engine/ui/Layout.h"
#include "engine/world/Camera.h"
#include "player/AttributeContainer.h"
#include "presentation/units/HeroFaces.h"
#include "ui/framework/BackButtonManager.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/Tooltips.h"
#include "ui/guide/GuideManager.h"

REGISTER_COMPONENT(PopupRandomSkill)

void PopupRandomSkill::OnCreated() {
    // Kept because ShowLeaving overwrites the alpha and works it out from this value each time.
    dimAlpha = dim->color.a;
    // The order found here is the order of SkillPick's cards: a position in randomSkillItems is
    // the number given to Choose.
    for (RandomSkillItem* item : cards->GetComponentsInChildren<RandomSkillItem>(true)) {
        randomSkillItems.emplace_back(item);
        item->eventOnClick.Add(this, &PopupRandomSkill::OnClickItem);
    }
    layoutGroup = object->Find("Frame/Items")->GetComponent<HorizontalLayoutGroup>();
    SkillPick& pick = *SkillPick::instance;
    pick.eventOffer.Add(this, &PopupRandomSkill::ShowRandomSkills);
    pick.eventChoose.Add(this, &PopupRandomSkill::OnChoose);
    pick.eventClose.Add(this, &PopupRandomSkill::OnClose);
}

void PopupRandomSkill::OnEnabled() { SetButtonsInteractable(true); }

void PopupRandomSkill::OnFrame() {
    FadeNote();

    // It takes no taps: when the skill is no longer chosen by itself, its card comes out.
    const SkillPick& pick = *SkillPick::instance;
    if (note->object->ActiveSelf() && pick.IsOpen() && !pick.clicking &&
        AutoSwitch::SkillMode() != 1)
        ShowRandomSkills();
    // Equal values mean a mismatch: cards shown though they should wait, or hidden though they
    // needn't. The cards are then switched once, so FanOut doesn't start over each frame.
    if (!note->object->ActiveSelf() && cards->ActiveSelf() == Waits()) {
        ShowCards(!Waits());
        if (cards->ActiveSelf())
            FanOut();
    }
}

void PopupRandomSkill::FadeNote() {
    constexpr float overHeroes = 0.3f, fadeSeconds = 0.15f;
    CanvasGroup& group = vn::GetOrAddComponent<CanvasGroup>(*note->object);
    // The note belongs to the battle's screen, and hides with it behind a full screen.
    const SceneObject* hud =
        BackButtonManager::instance ? BackButtonManager::instance->inGameUI.Get() : nullptr;
    if (hud && !hud->ActiveSelf()) {
        group.alpha = 0;
        return;
    }
    auto covers = [box = note->object->rect->WorldBox()](const Rect& head) {
        return box.Overlaps(head);
    };
    float wanted = std::ranges::any_of(HeroFaces::Heads(), covers) ? overHeroes : 1;
    // With the battle's screen it is back at once.
    float step = group.alpha > 0 ? Clock::RealDelta() / fadeSeconds : 1;
    // Moves by at most one step: a frame of 0.03 s allows 0.2, and the way from 1 to 0.3 takes
    // about 0.1 s.
    group.alpha += Clamp(wanted - group.alpha, -step, step);
}

// A lesson about them can't wait. Nor is anything left to choose for once the fight is decided.
bool PopupRandomSkill::Waits() const {
    constexpr int lessonAboutCards = 1;
    const GuideManager* guide = GuideManager::instance;
    // This goes before the reasons to wait, so the first lessons show the cards even when
    // waitsBehind is open.
    if (guide && guide->IsIng() && guide->guideQuestIdx <= lessonAboutCards)
        return false;
    return (waitsBehind && waitsBehind->ActiveInHierarchy()) ||
           StageSystem::instance->stageState == StageState::PreEnd;
}

// The popup's own object stays active, so that OnFrame goes on and can bring the cards back.
void PopupRandomSkill::ShowCards(bool value) {
    dim->enabled = value;
    cards->SetActive(value);
    textTitle->object->Parent()->SetActive(value);
}

void PopupRandomSkill::TestRandomSkill() { SkillPick::instance->ShowRandomSkills(1, true); }

void PopupRandomSkill::OnDisabled() {
    // Stops a flight that was cut short and puts alpha, scale and taps back, so the next opening
    // starts from normal looks.
    leaving.Kill();
    ShowLeaving(0);
    offing = false;
    VnGlobalEvent::Trigger(0, "BaseFrameOff");
}

void PopupRandomSkill::SetButtonsInteractable(bool value) {
    BaseFrame::SetButtonsInteractable(value);
    for (RandomSkillItem* item : randomSkillItems)
        item->button->interactable = value;
}

void PopupRandomSkill::ShowRandomSkills() {
    const SkillPick& pick = *SkillPick::instance;
    bool isAuto = AutoSwitch::SkillMode() == 1;
    // Otherwise the end of the last card's flight would call SetOff and close the new offer.
    leaving.Kill();
    ShowLeaving(0);
    SetButtonsInteractable(true);
    SetOn(false);
    ShowCards(!isAuto && !Waits());
    note->object->SetActive(isAuto);
    if (isAuto) {
        // The note tells of the first card alone, so the offer must hold at least one.
        note->SetSkillInfo(pick.cards.front());
        return;
    }
    for (size_t i = 0; i < randomSkillItems.size(); ++i) {
        RandomSkillItem& item = *randomSkillItems[i];
        // With two cards offered, the third item is hidden and keeps its old content.
        item.object->SetActive(i < pick.cards.size());
        if (i >= pick.cards.size())
            continue;
        item.SetSkillInfo(pick.cards[i]);
    }
    textTitle->text = LocalizeString::Format(LC("Lv.{0} 스킬 강화"), pick.level);
    // Also runs while the cards are held back; OnFrame deals them again when they come out.
    FanOut();
}

std::vector<Vec3> PopupRandomSkill::GetCardPlaces() {
    // The layout is switched on just long enough to work out the places. Left on, it could pull
    // the cards back while they are being moved.
    layoutGroup->enabled = true;
    Layout::Rebuild(*layoutGroup->object->rect);
    std::vector<Vec3> places;
    // Hidden items are listed too, so that places and randomSkillItems keep the same positions.
    for (const RandomSkillItem* item : randomSkillItems)
        places.push_back(item->object->LocalPosition());
    // From now on the cards are moved by hand.
    layoutGroup->enabled = false;
    return places;
}

void PopupRandomSkill::FanOut() {
    dealt.Begin();
    std::vector<Vec3> places = GetCardPlaces();
    for (size_t i = 0; i < places.size(); ++i) {
        SceneObject* card = randomSkillItems[i]->object;
        if (!card->ActiveSelf())
            continue;
        // Any older movement ends before the start position is set, or it could still shift the
        // card.
        Tweens::Kill(card, true);
        randomSkillItems[i]->ResetEffect();
        // Cards start one after another: 0.03, 0.13 and 0.23 s for the first three. Each moves for
        // 0.25 s from x = 0 to its place, so the second lands at 0.38 s.
        float delay = (float(i) + 0.3f) * 0.1f;
        card->SetLocalPosition({0, places[i].y, places[i].z});
        Tween::To([card] { return card->LocalPosition(); },
                  [card](Vec3 place) { card->SetLocalPosition(place); }, places[i], 0.25f,
                  ClockKind::real)
            .SetEase(Ease::OutCubic)
            .SetDelay(delay)
            .SetTarget(card);
        // The effect gets the delay plus the flight, so it ends as the card lands.
        randomSkillItems[i]->ShowAppearEffect(delay + 0.25f);
    }
}

void PopupRandomSkill::OnClickItem(RandomSkillItem& item) {
    // Taps are dropped until the glance begun by FanOut is over, so a tap meant for the fight
    // doesn't pick a card.
    if (!dealt.IsOver())
        return;
    for (size_t i = 0; i < randomSkillItems.size(); ++i)
        if (randomSkillItems[i].Get() == &item)
            SkillPick::instance->Choose(int(i));
}

void PopupRandomSkill::OnChoose(int card, Skill& skill) {
    bool noted = note->object->ActiveSelf();
    RandomSkillItem& item = noted ? *note : *randomSkillItems.at(size_t(card));
    if (GuideManager::instance)
        GuideManager::instance->OnSkillPicked();
    // The choice has already raised the level, so 1 means that the skill is new, and anything else
    // is an upgrade.
    std::string text =
        skill.randomLevel == 1 ? LC("스킬 획득") : item.skillCsvData->GetUpgradeDesc(false);
    // chosen stays empty here, so OnClose shuts the popup without a flight.
    if (noted) {
        item.RefreshStar();
        item.textDesc->text = text;
        return;
    }
    chosen = &item;
    item.ShowSelectEffect(0.35f);
    Rect face = item.imageCharacter->object->rect->WorldBox();
    // The bubble hangs from the middle of the portrait's lower edge: x 100 and width 80 give 140.
    Vec3 below{face.x + face.width / 2, face.y, 0};
    // Text and place are copied, so the bubble doesn't need the popup to be still there.
    vn::delayCallIgnoreTimeScale(SkillPick::instance->byAutoSelect ? 0.1f : 0, [text, below] {
        Tooltips::ShowChangeSkillStatTooltipBubble(text, below, 0.98f);
    });
}

void PopupRandomSkill::OnClose() {
    // Taking the card out of chosen keeps a later close from flying it again.
    if (RandomSkillItem* card = std::exchange(chosen, nullptr).Get())
        FlyToHero(*card);
    else
        SetOff();
}

// way runs from 0, the normal look, to 1, all faded. Calling it with 0 therefore serves as the
// reset, and the dim catches taps at 0 alone.
void PopupRandomSkill::ShowLeaving(float way) {
    dim->color.a = dimAlpha * (1 - way);
    dim->raycastTarget = way == 0;
    textTitle->object->Parent()->GetComponent<CanvasGroup>()->alpha = 1 - way;
    for (RandomSkillItem* item : randomSkillItems) {
        item->GetComponent<CanvasGroup>()->alpha = 1 - way;
        item->object->SetLocalScale({1, 1, 1});
    }
}

void PopupRandomSkill::FlyToHero(RandomSkillItem& card) {
    SetButtonsInteractable(false);
    const auto& party = StageSystem::instance->battleCharacters[0];
    size_t hero = size_t(card.randomSkillInfo.characterIdx);
    const Camera* camera = Camera::Main();
    // Without a camera, or with a hero outside the party, the target stays the card's own place
    // and it shrinks there.
    Vec3 from = card.object->Position(), to = from;
    if (camera && hero < party.size()) {
        Vec2 pixel = camera->WorldToScreen(party[hero]->Position() + Vec3{0, 1, 0});
        to = {pixel.x, pixel.y, from.z};
    }
    // Ends the rise begun by ShowSelectEffect, which moves the same object.
    Tweens::Kill(card.object, true);
    leaving = Tween::Make(
        .25f, ClockKind::real, [] {},
        [this, flying = Ref(&card), from, to](float way) {
            // Must come first, as it sets scale and alpha of all cards; the flying one then gets
            // its own. Halfway it has scale 0.56 and alpha 0.75, at the end 0.12 and 0.5.
            ShowLeaving(way);
            float scale = 1 - .88f * way;
            flying->object->SetLocalScale({scale, scale, 1});
            flying->object->SetPosition(from + way * (to - from));
            flying->GetComponent<CanvasGroup>()->alpha = 1 - .5f * way;
        });
    leaving.SetEase(Ease::InCubic).Link(object).OnComplete([this] { SetOff(); });
}
