#include "presentation/numbers/TextMotion.h"

#include "engine/base/Random.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "presentation/numbers/TextMeshValue.h"

REGISTER_COMPONENT(TextMotion)

void TextMotion::OnCreated() {
    value = GetComponent<TextMeshValue>();
    moved = object->Child(0);
}

void TextMotion::OnEnabled() { side = Random::sights.Range(-1.0f, 1.0f); }

void TextMotion::Move() {
    if (!value || !moved || value->lifeTime <= 0)
        return;
    float age = Clamp01(1 - value->remainLifeTime / value->lifeTime);
    float way = 1 - (1 - age) * (1 - age);
    moved->rect->SetAnchoredPosition({side * aside * way, rise * way});
    float size = Lerp(pop, 1, SmoothStep(0, 0.16f, age));
    moved->SetLocalScale({size, size, 1});
    if (auto* group = moved->GetComponent<CanvasGroup>())
        group->alpha = 1 - SmoothStep(fadeFrom, 1, age);
}
