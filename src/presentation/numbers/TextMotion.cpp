/*
 * Moves a floating text's first child about its anchor in each late frame, by the age that
 * TextMeshValue counts. A text either runs its own course or, after KeepBeside, takes place, scale
 * and fading from another.
 */
#include "presentation/numbers/TextMotion.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "presentation/numbers/TextMeshValue.h"

REGISTER_COMPONENT(TextMotion)

void TextMotion::OnCreated() {
    value = GetComponent<TextMeshValue>();
    moved = object->Child(0);
    group = moved->GetComponent<CanvasGroup>();
}

void TextMotion::OnEnabled() {
    // Pooled texts are enabled anew for each use and must not inherit the last one's values.
    size = alpha = clear = 1;
    start = room = {};
    beside = nullptr;
}

void TextMotion::KeepBeside(TextMeshValue& other) {
    beside = &other;
    besideUse = other.uses;
    value->remainLifeTime = other.remainLifeTime;
}

void TextMotion::Accompany() {
    // The other text may have been reused meanwhile; a changed count tells that its former life is
    // over, even if it is active.
    if (beside->uses != besideUse || !beside->object->ActiveSelf())
        return value->End();
    TextMotion& leader = *beside->GetComponent<TextMotion>();
    // Moves the leader first, or this text could lag a frame behind it.
    leader.Move();
    Label& digits = *beside->worldText;
    float way = (digits.PreferredSize().x + value->worldText->PreferredSize().x) / 2;
    moved->SetLocalScale(leader.moved->LocalScale() * beside->object->LocalScale().x);
    moved->SetPosition(digits.Position() + digits.object->World().x * way);
    group->alpha = leader.group->alpha;
}

Vec2 TextMotion::Way() const {
    return start + Vec2{0, speed * (value->lifeTime - value->remainLifeTime)};
}

float TextMotion::Scale() const {
    // Long ones are written a little smaller.
    size_t length = value->worldText ? value->worldText->text.size() : 0;
    return size * (length > 6 ? 0.88f : 1);
}

void TextMotion::Move() {
    if (!value || !moved || value->lifeTime <= 0)
        return;
    value->FollowCamera();  // which may have been shaken since the frame began
    if (beside)
        return Accompany();
    constexpr float popSeconds = 0.1f;
    float lived = value->lifeTime - value->remainLifeTime;
    float scale = Scale() * Lerp(pop, 1, SmoothStep(0, popSeconds, lived));
    // The parent's scale would stretch the way; at a scale of 1.5, a way of 30 is set as 20.
    moved->rect->SetAnchoredPosition(Way() * (1 / object->LocalScale().x));
    moved->SetLocalScale({scale, scale, 1});
    // With a life of 1 s and fadeFrom 0.75, fading begins at 0.75 s and ends at 1 s.
    group->alpha = alpha * clear * (1 - SmoothStep(fadeFrom, 1, lived / value->lifeTime));
}
