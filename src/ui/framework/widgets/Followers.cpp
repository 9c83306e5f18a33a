/*
 * Compares the leading widget with the value remembered from the last copy and writes to its own
 * only when they differ. The followers do this late in the frame, after the usual updates have
 * moved or changed the leader. The two that show or hide objects act only when their own object is
 * enabled or disabled.
 */
#include "ui/framework/widgets/Followers.h"

REGISTER_COMPONENT(PositionFollower)
REGISTER_COMPONENT(SizeFollower)
REGISTER_COMPONENT(ReverseVisible)
REGISTER_COMPONENT(Disabler)
REGISTER_COMPONENT(TextMeshSync)
REGISTER_COMPONENT(TextMeshSync2)
REGISTER_COMPONENT(ImageSync)

namespace {
constexpr float nothing = 1e-10f;  // squared: smaller moves are none
}

void PositionFollower::OnLateFrame() {
    Vec3 now = target->Position(), way = now - targetPos;
    // The old position is kept here, so that very slow moves add up until they count.
    if (Dot(way, way) < nothing)
        return;
    SetPosition(Position() + way);
    targetPos = now;
}

void SizeFollower::Follow() {
    sizeDelta = leader->Size();
    // The offset is read only here, so a new one takes effect with the leader's next change of
    // size or when this is enabled again.
    follwer->SetSize(sizeDelta + sizeOffset);
}

void SizeFollower::OnLateFrame() {
    Vec2 change = leader->Size() - sizeDelta;
    if (Dot(change, change) >= nothing)
        Follow();
}

void ReverseVisible::SetAll(bool value) {
    for (const Ref<SceneObject>& shown : objects)
        if (shown)
            shown->SetActive(value);
}

void Disabler::OnEnabled() {
    for (const Ref<SceneObject>& hidden : components)
        if (hidden)
            hidden->SetActive(false);
    enabled = false;
}

void TextMeshSync::OnCreated() {
    text = GetComponent<Label>();
    if (!targetText)
        targetText = object->Parent()->GetComponent<Label>();
    Copy();
}

void TextMeshSync::Copy() {
    // Compares with the last copied text, not with the label's own, so a text set there by others
    // stays until the target changes.
    if (targetText->text != str)
        text->text = str = targetText->text;
}

void ImageSync::OnCreated() {
    image = GetComponent<Image>();
    if (!targetImage)
        targetImage = object->Parent()->GetComponent<Image>();
    Copy();
}

void ImageSync::Copy() {
    if (targetImage->sprite != sprite)
        image->sprite = sprite = targetImage->sprite;
}

void ImageSync::OnLateFrame() {
    bool shown = targetImage->object->ActiveInHierarchy();
    // Switches only the image: with the whole object off, this check would no longer run to bring
    // it back.
    if (image->enabled != shown)
        image->enabled = shown;
    if (shown)
        Copy();
}
