/*
 * Finds which rectangles have changed since the last pass and sizes and places only the groups and
 * fitters concerned. RebuildAll walks the roots with Check, which compares each rectangle with
 * what it noted in seen and passes changes upwards until Settle can rebuild from the outermost
 * one. Rebuild then handles one axis at a time, fitting from the leaves up and arranging from the
 * top down. Wish is the one place where group, graphic and layout element are merged into a single
 * request.
 */
#include "engine/ui/Layout.h"

#include <algorithm>

#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ContentSizeFitter.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/Selectable.h"

namespace {
// Counts the runs of RebuildAll, so that Check can tell a rectangle that was left out of the last
// one.
uint32_t pass = 0;

float Along(Vec2 v, int axis) { return axis == 0 ? v.x : v.y; }

void Fit(RectTransform& rect, int axis) {
    ContentSizeFitter* fitter = rect.Parts().fitter;
    if (!fitter || !fitter->enabled)
        return;
    FitMode mode = axis == 0 ? fitter->horizontalFit : fitter->verticalFit;
    if (mode == FitMode::unconstrained)
        return;
    LayoutWish wish = Layout::Wish(rect, axis);
    float length = mode == FitMode::minSize ? wish.min : wish.preferred;
    Vec2 size = rect.Size();
    float more = length - Along(size, axis);
    if (more == 0)
        return;
    rect.SetSize(axis == 0 ? Vec2{length, size.y} : Vec2{size.x, length});
    float anchor = Along(rect.AnchorMin(), axis);
    // With the pivot in the middle and both anchors on one edge, the rectangle moves by half of
    // what it gained, so the side at that edge stays put. Growing from 100 to 140 at anchor 0
    // shifts it by 20, at anchor 1 by -20. At other anchors it grows to both sides.
    if (Along(rect.Pivot(), axis) != .5f || anchor != Along(rect.AnchorMax(), axis))
        return;
    float aside = anchor == 0 ? more / 2 : anchor == 1 ? -more / 2 : 0;
    rect.SetAnchoredPosition(rect.AnchoredPosition() +
                             (axis == 0 ? Vec2{aside, 0} : Vec2{0, aside}));
}

// The smallest things first, so that what surrounds them knows their size.
void FitTree(RectTransform& rect, int axis) {
    for (SceneObject* child : rect.object->Children())
        if (child->rect && child->ActiveInHierarchy())
            FitTree(*child->rect, axis);
    Fit(rect, axis);
}

// From the top down, since a group sets the sizes of its children, and these must be known before
// the children arrange what is in them. Fit runs again because sizes below may have changed since
// FitTree.
void ArrangeTree(RectTransform& rect, int axis) {
    Fit(rect, axis);
    LayoutGroup* group = rect.Parts().layout;
    if (group && group->enabled)
        group->Arrange(axis);
    for (SceneObject* child : rect.object->Children())
        if (child->rect && child->ActiveInHierarchy())
            ArrangeTree(*child->rect, axis);
}

bool Arranges(const RectTransform& rect) {
    const UiParts& parts = rect.Parts();
    return (parts.layout && parts.layout->enabled) || (parts.fitter && parts.fitter->enabled);
}

// Declared ahead because Settle and Check call each other.
bool Check(SceneObject& object);

// What is no group or fitter has nothing to arrange, and nobody above it asks for its size.
void Settle(RectTransform& changed) {
    if (!Arranges(changed))
        return;
    Layout::Rebuild(changed);
    // Texts that got their width only now may ask for another height: two more looks settle that.
    for (int look = 0; look < 2 && Check(*changed.object); ++look)
        Layout::Rebuild(changed);
}

// Looks at an object and all below it. Changes travel up to the outermost group or fitter that they
// matter to, which is then arranged. Answers whether the one above has to know.
bool Check(SceneObject& object) {
    RectTransform* rect = object.rect;
    // Without a rectangle there is nothing to arrange here, so changes below are settled at once
    // and go no further up.
    if (!rect) {
        for (SceneObject* child : object.Children())
            if (child->ActiveInHierarchy() && Check(*child) && child->rect)
                Settle(*child->rect);
        return false;
    }
    const UiParts& parts = rect->Parts();
    if (parts.selectable)
        parts.selectable->Show();
    // The difference is 1 if the last pass saw it and 0 on a second look in the same pass; 2 or
    // more means that it was inactive or absent in between.
    bool changed = pass - rect->seen.pass > 1;  // it wasn't there before
    rect->seen.pass = pass;
    const bool arranges = Arranges(*rect);

    uint64_t children = 0;
    for (SceneObject* child : object.Children()) {
        if (!child->ActiveInHierarchy())
            continue;
        // Depends on the order as well as on the members: ids 1, 2 give 33, but 2, 1 give 63.
        children = children * 31 + uint64_t(child->InstanceId());
        if (!Check(*child))
            continue;
        // A group or fitter takes the change as its own and hands it up; below anything else the
        // child is the outermost one and is settled here.
        if (arranges)
            changed = true;
        else if (child->rect)
            Settle(*child->rect);
    }
    // The |= calls WishChanged even if changed is already true. A skipped call would leave a
    // label's flag standing and cause another rebuild in the next pass.
    if (parts.graphic)
        changed |= parts.graphic->WishChanged();
    uint64_t settings = 0;
    if (parts.layout)
        settings += parts.layout->Settings() * 3 + parts.layout->enabled;
    if (parts.fitter)
        settings += SettingsHash(parts.fitter->horizontalFit, parts.fitter->verticalFit).value +
                    parts.fitter->enabled;
    if (const LayoutElement* e = parts.element)
        settings += SettingsHash(e->ignoreLayout, e->minWidth, e->minHeight, e->preferredWidth,
                                 e->preferredHeight, e->flexibleWidth, e->flexibleHeight)
                        .value +
                    e->enabled;
    // Compares with the last look before the notes are overwritten. Another set of children
    // matters only to something that arranges.
    changed |= settings != rect->seen.settings || rect->Size() != rect->seen.size ||
               (arranges && children != rect->seen.children);
    rect->seen.settings = settings;
    rect->seen.children = children;
    rect->seen.size = rect->Size();
    return changed;
}
}  // namespace

// Asks for the child's own switch and not its parents', so a group in a hidden branch still counts
// its children.
bool Layout::IsLaidOut(const SceneObject& child) {
    if (!child.rect || !child.ActiveSelf())
        return false;
    const LayoutElement* element = child.rect->Parts().element;
    return !element || !element->enabled || !element->ignoreLayout;
}

LayoutWish Layout::Wish(RectTransform& rect, int axis) {
    const UiParts& parts = rect.Parts();
    LayoutWish wish;
    if (parts.layout && parts.layout->enabled)
        wish = parts.layout->Wish(axis);
    if (parts.graphic && parts.graphic->enabled) {
        LayoutWish own = parts.graphic->Wish(axis);
        wish = {std::max(wish.min, own.min), std::max(wish.preferred, own.preferred),
                std::max(wish.flexible, own.flexible)};
    }
    if (const LayoutElement* e = parts.element; e && e->enabled) {
        // 0 is a real override; only negative values leave the request alone.
        auto override = [](float& value, float by) { value = by >= 0 ? by : value; };
        override(wish.min, axis == 0 ? e->minWidth : e->minHeight);
        override(wish.preferred, axis == 0 ? e->preferredWidth : e->preferredHeight);
        override(wish.flexible, axis == 0 ? e->flexibleWidth : e->flexibleHeight);
    }
    // Least room wins over preferred: with minWidth 100 and preferredWidth 50, 100 is preferred.
    wish.preferred = std::max(wish.preferred, wish.min);
    return wish;
}

void Layout::Rebuild(RectTransform& root) {
    // All widths come before any height, because wrapped text can tell its height only once its
    // width is set.
    for (int axis : {0, 1}) {
        FitTree(root, axis);
        ArrangeTree(root, axis);
    }
}

void Layout::RebuildAll() {
    ++pass;
    for (Scene* scene : {&Scenes::Active(), &Scenes::Kept()})
        for (SceneObject* root : scene->Roots()) {
            if (!root->rect || !root->ActiveInHierarchy())
                continue;
            // Comes before Check, so that a new screen size is noticed in this very pass.
            if (Canvas* canvas = root->rect->Parts().canvas)
                canvas->FitToScreen();
            if (Check(*root))
                Settle(*root->rect);
        }
}
