/*
 * Turns what the battle reports into pictures and sound. OnCreated subscribes to the events of
 * BattleView and StageView, OnFirstRun to those of the stage and the skill choice, and the
 * handlers work as the events come in. A new unit gets its Body first, because the fall that
 * follows moves the figure inside it. Numbers are spawned, written, lifted for heroes and then
 * placed among the others. Several handlers ask ViewSettings, BattleView::fxOn or the camera
 * first, to leave out what nobody would see.
 */
#include "presentation/BattleSights.h"

#include <algorithm>
#include <cmath>

#include "battle/skills/Skill.h"
#include "battle/stage/SkillPick.h"
#include "battle/stage/StageSystem.h"
#include "battle/stage/StageView.h"
#include "battle/units/BattleContext.h"
#include "battle/units/CapsuleCollider.h"
#include "battle/units/CharacterIconSystem.h"
#include "battle/units/Life.h"
#include "core/present/TweenBehaviourExtension.h"
#include "core/present/TweenShortcuts.h"
#include "data/tables/CharacterCsvData.h"
#include "engine/base/Random.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneFile.h"
#include "engine/text/Utf.h"
#include "engine/ui/Label.h"
#include "engine/world/Camera.h"
#include "engine/world/EffectPlayer.h"
#include "engine/world/FigureRenderer.h"
#include "player/AttributeContainer.h"
#include "presentation/ViewSettings.h"
#include "presentation/numbers/NumberCrowd.h"
#include "presentation/numbers/TextMeshValue.h"
#include "presentation/numbers/TextMotion.h"
#include "presentation/sound/AudioClips.h"
#include "presentation/sound/AudioManager.h"
#include "presentation/units/BattleBanner.h"
#include "presentation/units/ElbowRoom.h"
#include "presentation/units/HeroFaces.h"
#include "presentation/units/VEKAnimatorTrigger.h"
#include "presentation/view/VfxUtil.h"

REGISTER_COMPONENT(BattleSights)

namespace {
constexpr float gaugeGap = 0.35f;        // between a head and its gauge
constexpr float heroGaugeGap = 0.15f;    // the next hero's face may be right above
constexpr int mostSounds = 12;           // of the battlefield at once
constexpr float criticalSeconds = 0.8f;  // that its number is seen
constexpr float cheerSeconds = 2.7f;
constexpr float cheerDelay = 0.3f;    // when the last stroke has swung out
constexpr float heroPrecedence = 6;   // neither crowd nor boss hides a hero
constexpr float overTheGauge = 0.3f;  // where the numbers of heroes begin
constexpr float heroScale = 1.18f;    // of the picture alone; nobody gets a longer reach
constexpr float bossScale = 1.15f;
constexpr float bossFallSeconds = 0.5f, bossFallHeight = 14;

// A hero's own colour, which is the colour of the scarf it wears.
Color ColorOf(Element element) {
    switch (element) {
        case Element::fire:
            return Color::Rgb(0xE8452F);
        case Element::water:
            return Color::Rgb(0x38A8E8);
        case Element::nature:
            return Color::Rgb(0x4FC06A);
        case Element::dark:
            return Color::Rgb(0xB34FE0);
        case Element::light:
            return Color::Rgb(0xF7C93A);
        default:
            return Color::Rgb(0xFFF6E6);
    }
}

// The pixel is filled in even for a place outside the picture, but stays untouched without a
// camera, so use it only after a true result. A point exactly on the edge counts as outside.
bool IsOnScreen(Vec3 place, Vec2& pixel) {
    Camera* camera = Camera::Main();
    if (!camera)
        return false;
    pixel = camera->WorldToScreen(place);
    Vec2 size = camera->PictureSize();
    return pixel.x > 0 && pixel.y > 0 && pixel.x < size.x && pixel.y < size.y;
}

TextMeshValue::Type TextTypeOf(BattleView::Number kind) {
    using Type = TextMeshValue::Type;
    switch (kind) {
        case BattleView::Number::Damage:
            return Type::Damage;
        case BattleView::Number::Heal:
            return Type::Heal;
        case BattleView::Number::Shield:
            return Type::Shield;
        case BattleView::Number::Absorb:
            return Type::Absorb;
        case BattleView::Number::Normal:
            return Type::Normal;
        // Leaves the switch for the Gold template below, which serves every kind of gain;
        // WriteGain then fits it to the reward.
        case BattleView::Number::Gain:
            break;
    }
    return Type::Gold;
}

// From 0 for a scratch to 1 for what takes or gives a good part of a life.
float WeightOf(const BattleView::FloatingNumber& number, const AttributeContainer* unit) {
    // A loss of 2% of the full life or less weighs 0, 40% or more weighs 1, and 21% lies halfway
    // at 0.5. Without a unit, or with a maxLife of 0, there is nothing to measure by and the
    // number gets full weight.
    double share = unit && unit->life->maxLife > 0 ? number.amount / unit->life->maxLife : 1;
    return SmoothStep(0.02f, 0.4f, float(share));
}

// The less a number says, the smaller, fainter and shorter it is.
void Weigh(TextMeshValue& text, float weight) {
    // Total and remaining time are set together, so that the text starts its life at the
    // beginning. A weight of 0.5 gives 0.525 seconds and a size of 0.89.
    text.lifeTime = text.remainLifeTime = Lerp(0.45f, 0.6f, weight);
    TextMotion& motion = *text.GetComponent<TextMotion>();
    motion.size = Lerp(0.78f, 1, weight);
    motion.alpha = Lerp(0.92f, 1, weight);
}

void WriteDamage(TextMeshValue& text, const BattleView::FloatingNumber& number,
                 const AttributeContainer* unit) {
    // The party's own strokes lead, not those it takes.
    bool ofHero = unit && unit->teamIdx == 0;
    // A number over something that is no unit is treated as one of team 1.
    text.SetDamageForPro(number.amount, number.critical, unit ? unit->teamIdx : 1);
    if (number.critical) {
        // A critical number skips the weighing: even a small one stays for the full time.
        text.lifeTime = text.remainLifeTime = criticalSeconds;
        text.GetComponent<TextMotion>()->size = ofHero ? 0.8f : 1;
    } else {
        // A blow to a hero reaches a weight of 0.6 at most, so its number is gone after 0.54
        // seconds where the party's own heaviest stays 0.6.
        Weigh(text, WeightOf(number, unit) * (ofHero ? 0.6f : 1));
    }
    // The face of the digits is bright on every ground; the team's colour is their lower edge.
    text.worldTextChild->color = Color::Rgb(ofHero            ? 0xFF9C94
                                            : number.critical ? 0xFFDE4A
                                                              : 0xFFFFFF);
}

// The colours are copied from the number, so it must have been written before. KeepBeside ties the
// mark to that number.
void MarkAsCritical(TextMeshValue& number, SceneObject& at) {
    TextMeshValue* mark = TextMeshValue::Spawn(TextMeshValue::Type::Critical, &at);
    mark->object->SetAsLastSibling();
    mark->worldText->color = number.worldText->color;
    mark->worldTextChild->color = number.worldTextChild->color;
    mark->GetComponent<TextMotion>()->KeepBeside(number);
}

// For equipment number.text is the key of the icon; other rewards besides gold and ingots are
// passed on by their type.
void WriteGain(TextMeshValue& text, const BattleView::FloatingNumber& number) {
    constexpr Color white{1, 1, 1, 1};
    if (number.gained == RewardType::gold)
        text.SetAddValueForGold(number.amount);
    else if (number.gained == RewardType::ingot)
        text.SetAddValueForIngot(number.amount);
    else if (number.gained == RewardType::equipment)
        text.SetAddValueForResource(number.amount, white,
                                    CharacterIconSystem::GetEquipmentIcon(number.text));
    else
        text.SetAddValueForResource(number.amount, white, number.gained);
}

void Write(TextMeshValue& text, const BattleView::FloatingNumber& number,
           const AttributeContainer* unit) {
    switch (number.kind) {
        case BattleView::Number::Damage:
            return WriteDamage(text, number, unit);
        case BattleView::Number::Heal:
            Weigh(text, WeightOf(number, unit));
            return text.SetHealForPro(number.amount, number.critical);
        case BattleView::Number::Shield:
            return text.SetValueForPro(number.amount, number.critical);
        case BattleView::Number::Absorb:
            return;  // its template says it all
        case BattleView::Number::Normal:
            return text.SetStrForPro(number.text, number.critical);
        case BattleView::Number::Gain:
            return WriteGain(text, number);
    }
}
}  // namespace

// Builds the path of the picture from the lower-case id. "Pet07" becomes "pets/07", and a hero
// loses the last character, so "Knight1" and "Knight2" share "heroes/knight". Monsters are sorted
// out first, so one whose id begins with "pet" stays with the monsters.
std::string BattleSights::FigureOf(const CharacterCsvData& row) {
    std::string name = ToLower(row.uniqueId);
    if (row.isMonster)
        return "monsters/" + name;
    if (name.starts_with("pet"))
        return "pets/" + name.substr(3);
    return "heroes/" + name.substr(0, name.size() - 1);
}

// Bosses are told by side and rank: the same row in the party's team 0 is none.
bool BattleSights::IsBoss(const AttributeContainer& unit) {
    return unit.teamIdx != 0 && unit.csvData && unit.csvData->rank >= Rank::rare;
}

void BattleSights::OnCreated() {
    CharacterIconSystem::lifeBar = Templates::Get("sights/gauges/lifeBar");
    CharacterIconSystem::lifeBarEnemy = Templates::Get("sights/gauges/lifeBarEnemy");
    // Without this object in the scene the number texts are not initialised here, while the events
    // below are still subscribed.
    if (SceneObject* texts = Scenes::Find("/MasterCanvas/TextMeshCamera"))
        TextMeshValue::StaticInit("TextMeshValues", texts);
    BattleView::eventUnit.Add(this, &BattleSights::OnUnit);
    BattleView::eventNumber.Add(this, &BattleSights::OnNumber);
    BattleView::eventSound.Add(this, &BattleSights::OnSound);
    StageView::eventMusic.Add(this, &BattleSights::OnMusic);
    StageView::eventSound.Add(
        this, [](const std::string& sound) { AudioClips::PlayForUI(AudioClip::Get(sound)); });
    StageView::eventFirstClear.Add(this, &BattleSights::OnFirstClear);
    StageView::eventTeleportLook.Add(this, &BattleSights::OnTeleport);
    StageView::eventDisableFloatingTexts.Add(this, [] { TextMeshValue::DisableAll(); });
}

// The stage and the skill choice are reached through their instances, and one that does not exist
// at this moment is not subscribed to later.
void BattleSights::OnFirstRun() {
    ViewSettings::Refresh();
    OfferStates();
    if (StageSystem* stage = StageSystem::instance)
        stage->eventPreDefeat.Add(this, &BattleSights::OnDefeat);
    if (SkillPick* pick = SkillPick::instance)
        pick->eventChoose.Add(this, [this](int, Skill& skill) { OnSkillGrown(skill); });
}

// Making room is left out while nobody watches; faces and numbers are updated in every late frame.
void BattleSights::OnLateFrame() {
    if (!ViewSettings::IsUnseen())
        ElbowRoom::Make();
    HeroFaces::Find();
    NumberCrowd::Update();
}

void BattleSights::OnUnit(AttributeContainer& unit) {
    if (ViewSettings::IsUnseen())
        return;
    // A unit that is reported again keeps the Body it has, but a monster still drops in anew.
    if (!unit.object->Find("Body"))
        GiveBody(unit);
    if (IsBoss(unit)) {
        Announce(unit);
    } else if (unit.isMonster) {
        // Toys out of a box: no two of them land together.
        Ref<AttributeContainer> monster = &unit;
        // The time grows with the root of the height, as in a real fall, so all monsters gather
        // speed alike: 4 units take 0.26 seconds. The quadratic ease in DropIn belongs to the same
        // law.
        float height = Random::sights.Range(2.5f, 6.0f);
        DropIn(unit, height, 0.13f * std::sqrt(height),
               [monster] { VfxUtil::ShowEffect("fx/dust", monster->Position()); });
    }
}

// The template must bring a FigureRenderer and the children Menace and Mark, which are used
// without a test. The body is switched on last, when figure, scale and marks are set.
void BattleSights::GiveBody(AttributeContainer& unit) {
    SceneObject& body = Instantiate(*bodyPref, unit.object);
    body.name = "Body";
    FigureRenderer& figure = *body.GetComponent<FigureRenderer>();
    figure.SetFigure(FigureOf(*unit.csvData));
    figure.line = !unit.csvData->isMonster || IsBoss(unit);
    if (!unit.csvData->isMonster) {
        figure.precedence = heroPrecedence;
        figure.showsFace = true;
        // Their pets stay small, so that nobody takes them for heroes.
        if (!FigureOf(*unit.csvData).starts_with("pets/"))
            body.SetLocalScale(body.LocalScale() * heroScale);
    }
    // Multiplied onto the template's own scale, as for heroes, so a change there carries over.
    if (IsBoss(unit))
        body.SetLocalScale(body.LocalScale() * bossScale);
    // Has to come after the scaling, because the height is taken from the scaled body. A boss with
    // a figure 2 high and a template scale of 1 gets its gauge at 2 * 1.15 + 0.35 = 2.65.
    SceneObject& top = SceneObject::Create("GaugeOffSet", unit.object);
    top.SetLocalPosition({0,
                          figure.GetFigure().height * body.LocalScale().y +
                              (unit.csvData->isMonster ? gaugeGap : heroGaugeGap),
                          0});
    body.Find("Menace")->SetActive(IsBoss(unit));
    body.Find("Mark")->SetActive(!unit.csvData->isMonster);
    body.Find("Mark")->GetComponent<EffectPlayer>()->tint = ColorOf(unit.csvData->element);
    body.SetActive(true);
}

// Lets the picture fall while the unit itself stays where it stands. The unit must have its Body
// already. land runs once the fall is over, and not at all if the unit is gone or dead by then or
// effects are off.
void BattleSights::DropIn(AttributeContainer& unit, float height, float seconds,
                          std::function<void()> land) {
    Ref<AttributeContainer> fallen = &unit;
    Ref<FigureRenderer> figure = unit.object->Find("Body")->GetComponent<FigureRenderer>();
    // Set at once and not left to the tween, or the figure could be seen on the ground before its
    // fall begins. A negative sink lifts it.
    figure->sink = -height;
    // The stage may be cleared while it falls, even before it has begun to.
    Tween::To([figure] { return figure->sink; }, [figure](float sink) { figure->sink = sink; },
              0.0f, seconds, ClockKind::game)
        .SetEase(Ease::InQuad)
        .SetTarget(figure.Get())
        .Link(figure->object)
        .OnComplete([fallen, land = std::move(land)] {
            if (fallen && !fallen->life->IsDead() && BattleView::fxOn)
                land();
        });
}

// The ground breaks under it, and everybody reads its name.
void BattleSights::Announce(AttributeContainer& boss) {
    Ref<AttributeContainer> unit = &boss;
    DropIn(boss, bossFallHeight, bossFallSeconds, [unit] {
        VfxUtil::ShowEffect("fx/boss", unit->Position());
        VfxUtil::ShakeCameraRig(0.6f, 0.45f);
        BattleView::eventSound(*unit->object, "bossRoarSound", 1);
    });
    if (auto* banner = Scenes::FindComponent<BattleBanner>(true))
        banner->Show(boss.csvData->name);
}

void BattleSights::OnNumber(SceneObject& at, const BattleView::FloatingNumber& number) {
    Vec2 pixel;
    // Off screen neither the number nor the flash of a critical blow is made.
    if (!IsOnScreen(at.Position(), pixel))
        return;
    auto* unit = at.GetComponent<AttributeContainer>();
    auto* capsule = at.GetComponent<CapsuleCollider>();
    const bool criticalBlow = number.critical && number.kind == BattleView::Number::Damage;
    // Spawn may give nothing; the flash further down is shown even then.
    if (TextMeshValue* text = TextMeshValue::Spawn(TextTypeOf(number.kind), &at)) {
        Write(*text, number, unit);
        if (unit && !unit->isMonster) {
            // Lifted before NumberCrowd places the text, so that the crowd is sorted out at the
            // final height.
            text->spawnedWorldPos.y += overTheGauge;
            text->FollowCamera();
        }
        if (number.critical)
            text->object->SetAsLastSibling();  // in front of the others
        else
            text->object->SetSiblingIndex(0);
        // Needs the finished text: Write has set the size by now, and the critical mark is made
        // afterwards to follow the number.
        NumberCrowd::Place(*text);
        if (criticalBlow)
            MarkAsCritical(*text, at);
    }
    // The flash sits at half the capsule's height, or at the unit's own position if it has no
    // capsule.
    if (criticalBlow && BattleView::fxOn)
        VfxUtil::ShowEffect("fx/crit",
                            at.Position() + Vec3{0, capsule ? capsule->height / 2 : 0, 0});
}

// The party cheers.
void BattleSights::OnFirstClear(const ChapterCsvData&) {
    if (ViewSettings::IsUnseen())
        return;
    // Goes through the party anew on each call, so a hero who dies between the start and the end
    // of the cheer is left out of the second round.
    auto eachHero = [](auto&& use) {
        for (const auto& hero : BattleContext::Get().battleCharacters[0])
            if (SceneObject* body = hero->life->IsDead() ? nullptr : hero->object->Find("Body"))
                use(*body->GetComponent<VEKAnimatorTrigger>());
    };
    DelayCallTween(this, cheerDelay, ClockKind::game, [eachHero] {
        eachHero([](VEKAnimatorTrigger& body) { body.PlayAnimation("Cheer"); });
    });
    // Comes 3 seconds after the clear. The state is asked first, so a hero who has gone over to
    // another animation is not torn out of it.
    DelayCallTween(this, cheerDelay + cheerSeconds, ClockKind::game, [eachHero] {
        eachHero([](VEKAnimatorTrigger& body) {
            if (body.animator->State() == "Cheer")
                body.AnimationRebind();
        });
    });
}

// Until the curtain has fallen, or the result is read.
void BattleSights::OnDefeat() {
    if (!dusk || ViewSettings::IsUnseen())
        return;
    constexpr float mourning = 2.8f;
    // Ends the fades of an earlier defeat, which are found by their target; an old fade-out would
    // otherwise switch the dusk off in the middle of this one.
    Tweens::Kill(dusk.Get());
    dusk->SetActive(true);
    CanvasGroup& group = *dusk->GetComponent<CanvasGroup>();
    group.alpha = 0;
    // Both fades run on the real clock, so a slowed or halted game does not hold them up. The dusk
    // is full after 0.8 seconds, begins to lift at 2.8 and is switched off at 3.1.
    TweenVnExtension::DOFade(&group, 1, 0.8f, ClockKind::real).SetTarget(dusk.Get());
    TweenVnExtension::DOFade(&group, 0, 0.3f, ClockKind::real)
        .SetDelay(mourning)
        .SetTarget(dusk.Get())
        .OnComplete([this] { dusk->SetActive(false); });
}

void BattleSights::OnSkillGrown(Skill& skill) {
    if (BattleView::fxOn)
        VfxUtil::ShowEffect("fx/levelup", skill.ownerAttr->Position());
}

// The thicker the fight, the quieter each blow; beyond a dozen voices nobody would hear one more.
void BattleSights::OnSound(SceneObject& at, const std::string& sound, float pitch) {
    SoundManager* manager = SoundManager::Instance;
    if (!manager || !AudioDevice::IsOpen())
        return;
    int playing = manager->PlayingCount();
    Vec2 pixel;
    // With 12 sounds playing a new one is dropped, not queued, and so is one from outside the
    // picture.
    if (playing >= mostSounds || !IsOnScreen(at.Position(), pixel))
        return;
    SoundPlay play;
    play.pitch = pitch;
    play.position = at.Position();
    // The first sound plays at 0.8; with 8 others it is 0.8 / sqrt(3.8), about 0.41.
    play.instantVolumePercent = 0.8f / std::sqrt(1 + float(playing) * 0.35f);
    AudioSource* source = manager->PlaySound(AudioClip::Get(sound), play).source;
    // A sound in the middle of the picture is not shifted, one a quarter from the left gets -0.3,
    // and the edges come to 0.6 either way, so no ear is left without it.
    if (source)
        source->pan = Clamp((pixel.x / Camera::Main()->PictureSize().x - 0.5f) * 1.2f, -0.6f, 0.6f);
}

void BattleSights::OnMusic(const std::string& music) {
    // Without an audio manager the request is dropped, not kept for later.
    if (AudioManager* audio = AudioManager::instance)
        audio->PlayMusic(AudioClip::Get(music), 0);
}

void BattleSights::OnTeleport(AttributeContainer& hero, bool leaves) {
    if (VfxUtil* vfx = VfxUtil::Instance)
        vfx->ShowTeleportEffectForPlayer(leaves, &hero);
}
