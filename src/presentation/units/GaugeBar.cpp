/*
 * Keeps a fighter's gauge on the canvas in step with its unit. OnCreated finds the parts of the
 * unit, subscribes to its life and then moves the gauge from the unit to the shared parent; from
 * there Place carries it to the unit's screen position each late frame. Life events refresh the
 * fill and the buff icons. Two things decide whether a gauge with a canvas group is seen: ShowLife
 * says if it is wanted, and Place fades it out where it would cover a hero's head.
 */
#include "presentation/units/GaugeBar.h"

#include <algorithm>

#include "battle/units/CharacterIconSystem.h"
#include "battle/units/Life.h"
#include "battle/units/Mover.h"
#include "battle/units/SkillUser.h"
#include "core/log/Vn.h"
#include "core/present/Sparkle.h"
#include "engine/base/ProgramLoad.h"
#include "engine/loop/Clock.h"
#include "engine/scene/Scene.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/world/Camera.h"
#include "player/AttributeContainer.h"
#include "presentation/BattleSights.h"
#include "presentation/numbers/NumberCover.h"
#include "presentation/units/HeroFaces.h"
#include "presentation/view/ShakePosition.h"

REGISTER_COMPONENT(BuffIcons)

REGISTER_COMPONENT(GaugeBar)

static const AtProgramLoad reset(100, [] { GaugeBar::parentObject = nullptr; });

void GaugeBar::OnCreated() {
    // Must be read before SetParent below, after which the parent is the canvas object and no
    // longer the unit.
    SceneObject* unit = object->Parent();
    // Shared by all gauges, so the search runs until one of them has found it; if it is not found,
    // the gauge stays below its unit.
    if (!parentObject)
        parentObject = Scenes::Find("/MasterCanvas/InGame");
    mover = unit->GetComponent<Mover>();
    skillUser = unit->GetComponent<SkillUser>();
    life = unit->GetComponent<Life>();
    life->eventChangeLife.Add(this, &GaugeBar::OnChangeLife);
    life->eventDie.Add(this, &GaugeBar::OnDie);
    life->eventResurrect.Add(this, &GaugeBar::OnResurrect);
    life->eventLifeDestroy.Add(this, &GaugeBar::OnLifeDestroy);
    life->eventStartBuffIcon.Add(this, &GaugeBar::ShowBuffIcons);
    life->eventEndBuffIcon.Add(this, &GaugeBar::ShowBuffIcons);
    if (const SceneObject* offset = unit->Find("GaugeOffSet"))
        offSet = offset->LocalPosition();
    if (parentObject)
        object->SetParent(parentObject, false);
    group = GetComponent<CanvasGroup>();
    ofBoss = BattleSights::IsBoss(*life->attr);
    float size = ofBoss ? bossSize : 1;
    object->SetLocalScale({size, size, size});
    object->SetLocalRotation({});
    if (ofBoss)  // how long it still has to live is what everybody watches
        AddComponent<NumberCover>().ofFighter = true;
    for (Image* icon : buffIconsParent->GetComponentsInChildren<Image>()) {
        buffIcons.push_back(icon);
        icon->object->SetActive(false);
    }
}

// Life and place are set at once, so that a gauge switched on again doesn't show old values until
// its next late frame.
void GaugeBar::OnEnabled() {
    iconElement->sprite =
        CharacterIconSystem::GetElementSmallIcon(EnumName(life->attr->currentElement));
    ShowLife();
    Place();
}

void GaugeBar::OnDestroyed() {
    life = nullptr;
    mover = nullptr;
    skillUser = nullptr;
}

void GaugeBar::Place() {
    Camera* camera = vn::MainCameraOrFirst();
    if (!camera || !mover)
        return;
    Vec2 pixel = camera->WorldToScreen(mover->object->DrawnPosition() + offSet);
    // Whole pixels keep its thin lines sharp.
    object->SetPosition({std::round(pixel.x), std::round(pixel.y), 0});
    if (group) {
        constexpr float fadeSeconds = 0.12f;
        auto isInTheWay = [this] {
            auto covers = [box = object->rect->WorldBox()](const Rect& head) {
                return head.Overlaps(box);
            };
            return !ofBoss && std::ranges::any_of(HeroFaces::Heads(), covers);
        };
        // The box is taken after the move above, so the test fits this frame. Alpha changes by at
        // most the step: a frame of 0.03 s gives 0.25, a full fade in four such frames. Bosses are
        // not tested against heads.
        float wanted = wounded && !isInTheWay() ? 1 : 0;
        float step = Clock::RealDelta() / fadeSeconds;
        group->alpha += Clamp(wanted - group->alpha, -step, step);
    }
}

void GaugeBar::ShowLife() {
    imageFill->fillAmount = life->lifeRate;
    // Alpha jumps only when the answer changes; otherwise each blow would undo the fade that Place
    // has under way.
    bool before = std::exchange(wounded, showUnhurt || ofBoss || life->lifeRate < 1);
    if (group && wounded != before)
        group->alpha = wounded ? 1 : 0;
}

void GaugeBar::OnDie(Life&) { object->SetActive(false); }
// The subscription dates from OnCreated and outlasts the switching off in OnDie, so this still
// arrives. A gauge stays hidden if its unit is itself inactive.
void GaugeBar::OnResurrect(Life&) {
    if (life->object->ActiveInHierarchy())
        object->SetActive(true);
}
// Once moved to the canvas, the gauge doesn't go with its unit and has to be destroyed by itself.
void GaugeBar::OnLifeDestroy(Life&) { object->Destroy(); }

void GaugeBar::ShowBuffIcons() {
    size_t slot = 0;
    for (const Life::BuffIcon& buff : life->buffIcons) {
        // Buffs beyond the number of icon slots are not shown; with fewer buffs the loop below
        // hides the slots left over.
        if (slot == buffIcons.size())
            return;
        buffIcons[slot]->SetSprite(buff.icon);
        buffIcons[slot++]->object->SetActive(true);
    }
    for (; slot < buffIcons.size(); ++slot)
        buffIcons[slot]->object->SetActive(false);
}

void BuffIcons::OnChangeEp(double current, double max) {
    imageEpGauge->object->SetLocalScale({Clamp01(float(current / max)), 1, 0});
}

void BuffIcons::ShowESPNotEnoughEffectAni() {
    SceneObject* gauge = imageEpGauge->object;
    TweenVnExtension::DOSparkle(
        gauge, {.duration = 0.5f, .scale = 1, .color = Color{1, 0, 0, 1}, .ease = Ease::OutFlash});
    ShakePosition(gauge->Parent(), 0.5f, ClockKind::game, {0.1f, 50, 0});
}
