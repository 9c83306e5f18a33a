/*
 * Turns the state of a control into its looks, once a frame. The pointer handlers only note the
 * press; Show combines it with IsInteractable and the mouse, eases depth and height towards their
 * ends, and hands them to the rectangle as contentShift and lift. It then picks a state sprite by
 * name or, where there is none, changes the brightness. Sink passes being out of use on to the
 * graphics below.
 */
#include "engine/ui/Selectable.h"

#include <algorithm>
#include <unordered_map>

#include "engine/gfx/SpriteLibrary.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Ease.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventSystem.h"

REGISTER_COMPONENT(Selectable)

namespace {
struct StateSprites {
    const Sprite* down = nullptr;
    const Sprite* off = nullptr;
    const Sprite* pale = nullptr;
};

// Looks the names up only once for each sprite, and remembers misses as well. No sprite gives an
// entry with three nulls, so callers needn't ask.
const StateSprites& StatesOf(const Sprite* sprite) {
    static std::unordered_map<const Sprite*, StateSprites> known;
    auto [found, isNew] = known.try_emplace(sprite);
    if (isNew && sprite) {
        const SpriteLibrary& library = SpriteLibrary::Shared();
        found->second.down = library.Find(sprite->name + "_down");
        found->second.off = library.Find(sprite->name + "_off");
        // "key_amber" first tries "key_amber_off"; without that, the cut at the last underscore
        // leads to "key_off".
        size_t color = sprite->name.rfind('_');
        if (!found->second.off && color != std::string::npos)
            found->second.off = library.Find(sprite->name.substr(0, color) + "_off");
        found->second.pale = library.Find(sprite->name + "_pale");
    }
    return found->second;
}
}  // namespace

bool Selectable::IsInteractable() const {
    if (!interactable || !enabled)
        return false;
    // Goes upwards from the object itself. A group's own switch is asked before ignoreParentGroups
    // ends the walk, and a group that is disabled counts for neither.
    for (const SceneObject* at = object; at; at = at->Parent()) {
        const CanvasGroup* group = at->rect ? at->rect->Parts().group : nullptr;
        if (!group || !group->enabled)
            continue;
        if (!group->interactable)
            return false;
        if (group->ignoreParentGroups)
            return true;
    }
    return true;
}

Graphic* Selectable::Target() const {
    return targetGraphic ? targetGraphic.Get() : object->rect->Parts().graphic;
}

void Selectable::OnPointerDown(PointerEvent& event) {
    pressed = IsInteractable() && !event.IsSecondary();
}

bool Selectable::KeepsLooks() const {
    // A negative time means it was never seen usable, so a control that starts out of use is grey
    // from its first frame.
    return lastInUse >= 0 && Clock::RealTime() - lastInUse < secondsToGrey;
}

void Selectable::Sink(bool value) {
    // Walks the tree below only when the state changes, not each frame.
    if (std::exchange(sunk, value) == value)
        return;
    auto tell = [this, value](auto& self, SceneObject& from) -> void {
        // The target is left out because Show sets its brightness itself.
        if (UiParts parts = from.rect ? from.rect->Parts() : UiParts();
            parts.graphic && parts.graphic != Target()) {
            parts.graphic->sunk = value;
            parts.graphic->brightness = value ? .5f : 1;
        }
        for (SceneObject* child : from.Children())
            self(self, *child);
    };
    tell(tell, *object);
}

void Selectable::Show() {
    // A second call in the same frame would advance the easings twice.
    if (shownFrame == Clock::Frame())
        return;
    shownFrame = Clock::Frame();
    // A control that is switched off as a component doesn't answer, but looks as ever.
    bool usable = !enabled || IsInteractable();
    if (usable)
        lastInUse = Clock::RealTime();
    // Must follow the update of lastInUse, which would otherwise never run out: the grace must not
    // renew itself.
    usable |= KeepsLooks();
    bool down = pressed && usable;
    // Goes down at once and springs back.
    float seconds = down ? .06f : .16f;
    depth = Clamp01(depth + (down ? 1 : -1) * Clock::Delta(ClockKind::real) / seconds);
    // OutBack shoots past its goal, so what lies on the control rises a little above its rest
    // before it settles. Both curves give 1 at full depth, so a release after a full press starts
    // without a jump.
    float sunk = down ? ApplyEase(Ease::OutQuad, depth) : 1 - ApplyEase(Ease::OutBack, 1 - depth);
    object->rect->contentShift = {0, depth == 0 ? 0 : -pressDepth * sunk};
    // Asks IsInteractable rather than usable: during the grace it keeps its looks but doesn't rise
    // under the mouse.
    bool hovered = !pressed && EventSystem::UnderMouse() == object && IsInteractable();
    height = Clamp01(height + (hovered ? 1 : -1) * Clock::Delta(ClockKind::real) / .08f);
    object->rect->lift = std::min(2.f, pressDepth) * height;

    Graphic* target = Target();
    if (!target)
        return;
    Image* image = SceneObject::As<Image>(target);
    const StateSprites& states = StatesOf(image ? image->sprite : nullptr);
    // Pale goes before out of use, and that before pressed. Null leaves the image its own sprite.
    const Sprite* state = pale && states.pale ? states.pale
                          : !usable           ? states.off
                          : down              ? states.down
                                              : nullptr;
    // The labels darken only with an off sprite. Without one, the target alone drops to .6 below.
    Sink(state && state == states.off);
    if (image)
        image->overrideSprite = state;
    target->brightness = state ? 1 : !usable ? .6f : 1 - .08f * depth;
    // Plain colour is a backdrop that closes something, not a key.
    if (usable && image && image->sprite)
        target->brightness += .08f * height;
}
