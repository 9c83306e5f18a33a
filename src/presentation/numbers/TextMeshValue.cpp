/*
 * Spawns pooled texts over units and manages their life. Program load resets the shared state and
 * a scene's start fills the pools; Spawn then takes a text made from its kind's template, gives it
 * a free place in textMeshValues and a full life, and the caller writes it with one of the
 * setters. OnFrame counts the life down to End, which frees the place before the pool's own End
 * runs. UISlow texts hang below their target instead and hold no place.
 */
#include "presentation/numbers/TextMeshValue.h"

#include "battle/units/CharacterIconSystem.h"
#include "core/log/Vn.h"
#include "data/text/LocalizeManager.h"
#include "data/text/NumberHelper.h"
#include "engine/base/ProgramLoad.h"
#include "engine/res/Preferences.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneFile.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/world/Camera.h"
#include "presentation/ViewSettings.h"

REGISTER_COMPONENT(TextMeshValue)

namespace {
using Type = TextMeshValue::Type;

struct Kind {
    Type type;
    const char* path;
    int preloaded;
};
constexpr Kind kinds[] = {{Type::Damage, "sights/numbers/damage", 50},
                          {Type::Heal, "sights/numbers/heal", 10},
                          {Type::Gold, "sights/numbers/gold", 30},
                          {Type::Shield, "sights/numbers/shield", 10},
                          {Type::Critical, "sights/numbers/critical", 40},
                          {Type::Absorb, "sights/numbers/absorb", 20},
                          {Type::Normal, "sights/numbers/normal", 20},
                          {Type::Miss, "sights/numbers/miss", 0},
                          {Type::NormalSlow, "sights/numbers/normalSlow", 0},
                          {Type::UISlow, "sights/numbers/uiSlow", 0}};

// None, LevelUp and UI are not in the table, so they give null, as does a path without a template.
TextMeshValue* PrefOf(Type type) {
    for (const Kind& kind : kinds)
        if (kind.type == type)
            if (SceneObject* pref = Templates::Get(kind.path))
                return pref->GetComponent<TextMeshValue>();
    return nullptr;
}

// The last amount of a kind and how it was written; blows of a unit often repeat.
struct LastText {
    double value = 0;
    LocalizeManager::Type language = {};  // languages have words of their own for large amounts
    std::string text;

    // Formats only when the amount or the language has changed: 248 twice in a row is written
    // once. The sign is not compared, so one instance must always get the same sign. The reference
    // shows this amount only until the next call.
    const std::string& Of(double newValue, const char* sign = "") {
        if (text.empty() || value != newValue || language != LocalizeManager::type) {
            value = newValue;
            language = LocalizeManager::type;
            text = sign + NumberHelper::GetNumString(newValue, 0);
        }
        return text;
    }
};
// Critical amounts are held apart, so that a critical blow between two equal plain ones does not
// push their text out.
LastText damage, criticalDamage, heal, criticalHeal, gold, ingot;

const AtProgramLoad reset(100, [] { TextMeshValue::StaticInit(); });

const Sprite* IconOf(VEKReward::Type reward) {
    return CharacterIconSystem::GetUIIcon("ui_icon_" + std::string(EnumName(reward)));
}

// Cuts both coordinates to hundredths: 1.5 and 2.25 give 150 * 10000 + 225 = 1500225. Unsigned
// arithmetic lets negative coordinates wrap round in a defined way.
int KeyOf(float x, float y) {
    return int(uint32_t(int(x * 100)) * 10000u + uint32_t(int(y * 100)));
}
}  // namespace

void TextMeshValue::StaticInit() {
    parentObject = nullptr;
    textMeshCamera = nullptr;
    canvasOverlay = nullptr;
    useText = true;
    overallScaleRatio = 1;
    textMeshValues.clear();
    goldColor = Color::Rgb(0xDDA065);
    ingotColor = Color::Rgb(0xEA93A0);
    team0DamagedColor = Color::Rgb(0xFF0700);
    team1DamagedColor = Color::Rgb(0xFF8100);
    damage = criticalDamage = heal = criticalHeal = gold = ingot = {};
}

void TextMeshValue::StaticInit(const std::string& poolName, SceneObject* poolParent) {
    PoolObject::StaticInit(poolName, poolParent);
    // Places still held from before would raise new texts for no reason.
    textMeshValues.clear();
    if (!parentObject)
        parentObject = poolParent;
    if (SceneObject* canvas = Scenes::Find("MasterCanvas"))
        canvasOverlay = canvas->rect;
    if (ViewSettings::IsUnseen())
        return;
    for (const Kind& kind : kinds)
        if (TextMeshValue* pref = kind.preloaded > 0 ? PrefOf(kind.type) : nullptr)
            Preload(*pref, kind.preloaded);
}

void TextMeshValue::SetupTextMeshCameraPos() {
    if (!textMeshCamera || !canvasOverlay)
        return;
    SceneObject& camera = *textMeshCamera->object;
    camera.SetPosition(canvasOverlay->Position());
    camera.SetLocalScale(canvasOverlay->object->LocalScale());
    textMeshCamera->orthographicSize = camera.Position().y * overallScaleRatio;
}

TextMeshValue* TextMeshValue::Spawn(Type type, SceneObject* target) {
    TextMeshValue* pref = PrefOf(type);
    if (!pref || !target)
        return nullptr;
    if (type == Type::UISlow) {
        TextMeshValue& text = PoolObject::Spawn(*pref, target->Position(), {}, target);
        text.type = type;
        text.object->SetLocalScale({1, 1, 1});
        if (text.textMeshUI)
            text.textMeshUI->color.a = 1;
        text.remainLifeTime = text.lifeTime;
        return &text;
    }
    Vec3 anchor = target->Position();
    // An offset child at height 2.5 puts the anchor 2.5 - 1.5 = 1 above the target.
    if (const SceneObject* offset = target->Find("GaugeOffSet"))
        anchor += offset->LocalPosition() - Vec3{0, 1.5f, 0};
    if (!textMeshCamera && parentObject) {
        textMeshCamera = parentObject->GetComponent<Camera>();
        SetupTextMeshCameraPos();
    }
    TextMeshValue& text = PoolObject::Spawn(*pref, anchor);
    text.type = type;
    // Must come before FollowCamera, which projects the spawnedWorldPos that is set here.
    text.TakePlace(anchor);
    // Show multiplies the scale, so a reused text must start from 1 again.
    text.object->SetLocalScale({1, 1, 1});
    text.FollowCamera();
    if (text.worldText)
        text.worldText->color.a = 1;
    text.remainLifeTime = text.lifeTime;
    return &text;
}

TextMeshValue* TextMeshValue::Spawn(Type type, SceneObject* target, const std::string& str,
                                    Color color) {
    TextMeshValue* text = Spawn(type, target);
    if (text)
        text->SetTextAndColor(str, color);
    return text;
}

void TextMeshValue::TakePlace(Vec3 anchor) {
    anchor += offSet;
    posKey = KeyOf(anchor.x, anchor.y);
    // Climbs one world unit at a time until the key is free. With texts at heights 2 and 3, a
    // third one meant for 2 gets height 4 and stack 2, so spawnedWorldPos less stack is the foot
    // of the pile.
    for (stack = 0; textMeshValues.contains(posKey); ++stack)
        posKey = KeyOf(anchor.x, anchor.y += 1);
    textMeshValues[posKey] = this;
    spawnedWorldPos = anchor;
}

// TextMotion calls this as it moves the text, so that it stays over its spot in the world while
// the camera moves. A UISlow text, or one without a camera, stays where it is.
void TextMeshValue::FollowCamera() {
    Camera* camera = type == Type::UISlow ? nullptr : vn::MainCameraOrFirst();
    if (!camera)
        return;
    Vec2 pixel = camera->WorldToScreen(spawnedWorldPos);
    object->SetPosition({pixel.x, pixel.y, 0});
}

void TextMeshValue::OnFrame() {
    remainLifeTime -= useUnscaledTime ? Clock::RealDelta() : Clock::GameDelta();
    if (remainLifeTime <= 0)
        End();
}

void TextMeshValue::End() {
    // A text marked dontDespawn is only switched off, with its life refilled for the next use.
    if (dontDespawn) {
        object->SetActive(false);
        remainLifeTime = lifeTime;
        return;
    }
    // A UISlow text took no place, so its key may belong to another text; only the holder may free
    // it.
    auto held = textMeshValues.find(posKey);
    if (held != textMeshValues.end() && held->second.Get() == this)
        textMeshValues.erase(held);
    PoolObject::End();
}

void TextMeshValue::Show(const std::string& text, float scale) {
    for (const Ref<Label>& label : {worldText, worldTextChild})
        if (label)
            label->text = text;
    // The factor goes on top of the present scale: two critical blows shown on one text would give
    // 1.5 * 1.5 = 2.25.
    if (scale != 1)
        object->SetLocalScale(object->LocalScale() * scale);
}

void TextMeshValue::SetDamageForPro(double value, bool isCritical, int teamIdx) {
    Show((isCritical ? criticalDamage : damage).Of(value), isCritical ? 1.5f : 1);
    if (worldText)
        worldText->color = teamIdx == 0 ? team0DamagedColor : team1DamagedColor;
}

void TextMeshValue::SetHealForPro(double value, bool isCritical) {
    Show((isCritical ? criticalHeal : heal).Of(value, "+"), isCritical ? 1.3f : 1);
}

void TextMeshValue::SetValueForPro(double value, bool isCritical) {
    SetStrForPro(NumberHelper::GetNumString(value, 0), isCritical);
}

void TextMeshValue::SetStrForPro(const std::string& str, bool isCritical) {
    Show(str, isCritical ? 1.3f : 1);
}

void TextMeshValue::ShowGain(const std::string& text, Color color, const Sprite* icon) {
    Show(text, 1);
    if (worldText)
        worldText->color = color;
    if (!imageIcon)
        return;
    imageIcon->sprite = icon;
    // The text must be written by now, as its width decides where the icon goes: a text 60 wide
    // and an icon 20 wide put the icon at -40, where it ends as the text begins.
    if (worldText) {
        RectTransform& place = *imageIcon->object->rect;
        place.SetAnchoredPosition({-(worldText->PreferredSize().x + place.Size().x) / 2, 0});
    }
}

void TextMeshValue::SetAddValueForGold(double value) {
    ShowGain(gold.Of(value, "+"), goldColor, IconOf(VEKReward::Type::gold));
}

void TextMeshValue::SetAddValueForIngot(double value) {
    ShowGain(ingot.Of(value, "+"), ingotColor, IconOf(VEKReward::Type::ingot));
}

// Resource amounts pass by the LastText caches and are formatted on each call.
void TextMeshValue::SetAddValueForResource(double value, Color color, VEKReward::Type reward) {
    ShowGain("+" + NumberHelper::GetNumString(value, 0), color, IconOf(reward));
}

void TextMeshValue::SetAddValueForResource(double value, Color color, const Sprite* sprite) {
    ShowGain("+" + NumberHelper::GetNumString(value, 0), color, sprite);
}

void TextMeshValue::SetDamage(double value, bool isCritical) {
    if (!worldText)
        return;
    worldText->text = NumberHelper::GetNumString(value, 0);
    if (isCritical)
        worldText->object->SetLocalScale(worldText->object->LocalScale() * 1.5f);
}

void TextMeshValue::SetTextAndColor(const std::string& str, Color color) {
    // World texts and UISlow texts use different labels, so both are written. The colour replaces
    // the alpha that Spawn set, so it must bring its own.
    for (const Ref<Label>& label : {worldText, textMeshUI})
        if (label) {
            label->text = str;
            label->color = color;
        }
}

void TextMeshValue::ToggleUse() {
    useText = !useText;
    Preferences::SetInt("__useText__", useText);
}
