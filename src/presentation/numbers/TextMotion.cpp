#include "presentation/numbers/TextMotion.h"

#include <cmath>

#include "engine/base/Random.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "presentation/numbers/TextMeshValue.h"

REGISTER_COMPONENT(TextMotion)

void TextMotion::OnCreated() {
    value = GetComponent<TextMeshValue>();
    moved = object->Child(0);
}

void TextMotion::OnEnabled() {
    static bool high = false;
    high = !high;
    side = high ? Random::sights.Range(0.0f, 0.3f) : Random::sights.Range(0.8f, 1.2f);
    lift = high ? Random::sights.Range(1.4f, 1.7f) : Random::sights.Range(0.7f, 1.0f);
    away = 1;
    room = 0;
    size = 1;
    beside = nullptr;
}

void TextMotion::KeepBeside(TextMeshValue& other) {
    beside = &other;
    besideUse = other.uses;
    value->remainLifeTime = other.remainLifeTime;
}

void TextMotion::Accompany() {
    if (beside->uses != besideUse || !beside->object->ActiveSelf())
        return value->End();
    TextMotion& leader = *beside->GetComponent<TextMotion>();
    leader.Move();
    Label& digits = *beside->worldText;
    float way = (digits.PreferredSize().x + value->worldText->PreferredSize().x) / 2;
    moved->SetLocalScale(leader.moved->LocalScale() * beside->object->LocalScale().x);
    moved->SetPosition(digits.Position() + digits.object->World().x * way);
    moved->GetComponent<CanvasGroup>()->alpha = leader.moved->GetComponent<CanvasGroup>()->alpha;
}

void TextMotion::Move() {
    if (!value || !moved || value->lifeTime <= 0)
        return;
    if (beside)
        return Accompany();
    float age = Clamp01(1 - value->remainLifeTime / value->lifeTime);
    // Thrown up, then falling a little.
    float way = 1 - (1 - age) * (1 - age);
    float bow = std::sin(std::min(age * 1.25f, 1.0f) * Pi * 0.62f);
    moved->rect->SetAnchoredPosition({away * side * (aside + room) * way, rise * lift * bow});
    // Long ones are written a little smaller.
    size_t length = value->worldText ? value->worldText->text.size() : 0;
    float scale = size * Lerp(pop, 1, SmoothStep(0, 0.16f, age)) * (length > 6 ? 0.88f : 1);
    moved->SetLocalScale({scale, scale, 1});
    if (auto* group = moved->GetComponent<CanvasGroup>())
        group->alpha = 1 - SmoothStep(fadeFrom, 1, age);
}
