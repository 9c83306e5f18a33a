/*
 * Draws the interface and finds what lies under a screen point, both by walking the scene tree
 * below the enabled canvases. Layers sorts the canvases that start a layer from back to front;
 * DrawTree fills the draw list in that order, while HitTree goes through the same layers the other
 * way round. Both carry the group state of the ancestors down by value and leave a nested layer to
 * its own turn. A static initializer hooks the drawing into Program::drawInterface.
 */
#include "engine/ui/Canvas.h"

#include <algorithm>

#include "engine/app/Program.h"
#include "engine/app/Screen.h"
#include "engine/gfx/Renderer.h"
#include "engine/gfx/SpriteLibrary.h"
#include "engine/loop/Clock.h"
#include "engine/text/TextDrawing.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Mask.h"
#include "engine/ui/RectMask.h"

REGISTER_COMPONENT(Canvas)

namespace {
// Only enabled canvases, in the order in which they were enabled; OnEnabled adds the raw pointer
// and OnDisabled removes it.
std::vector<Canvas*> canvases;

bool StartsLayer(const Canvas& canvas) { return canvas.IsRoot() || canvas.overrideSorting; }

// Is the object earlier in its tree, and so further back?
bool IsBehind(const SceneObject& a, const SceneObject& b) {
    // Sibling indices from the top of the tree down, compared as in a dictionary: {0, 2} comes
    // before {0, 2, 1}, so a parent lies behind its children.
    auto path = [](const SceneObject& object) {
        std::vector<int> indices;
        for (const SceneObject* o = &object; o; o = o->Parent())
            indices.push_back(o->SiblingIndex());
        std::reverse(indices.begin(), indices.end());
        return indices;
    };
    return path(a) < path(b);
}

// From back to front.
std::vector<Canvas*> Layers() {
    std::vector<Canvas*> layers;
    for (Canvas* canvas : canvases)
        if (StartsLayer(*canvas))
            layers.push_back(canvas);
    // Camera layers come first, whatever their sorting order; within one mode that order decides,
    // and only a tie falls back to the tree.
    std::stable_sort(layers.begin(), layers.end(), [](Canvas* a, Canvas* b) {
        bool aOverlay = a->Root().renderMode == RenderMode::overlay;
        bool bOverlay = b->Root().renderMode == RenderMode::overlay;
        if (aOverlay != bOverlay)
            return bOverlay;
        if (a->sortingOrder != b->sortingOrder)
            return a->sortingOrder < b->sortingOrder;
        return IsBehind(*a->object, *b->object);
    });
    return layers;
}

// What the groups above an object make of it, for layers that begin inside others.
struct GroupState {
    float alpha = 1;
    bool blocks = true;

    // Must be called from the outermost group inwards: alphas of .5 and .5 give .25, but an inner
    // group that ignores its parents starts again at its own .5.
    void Enter(const CanvasGroup* group) {
        if (!group || !group->enabled)
            return;
        alpha = group->ignoreParentGroups ? group->alpha : alpha * group->alpha;
        blocks = group->blocksRaycasts && (blocks || group->ignoreParentGroups);
    }
    // Recurses to the top first, so that outer groups enter before inner ones. The object's own
    // group stays out, since DrawTree and HitTree enter it themselves.
    static GroupState Above(const SceneObject& object) {
        GroupState state;
        if (const SceneObject* parent = object.Parent()) {
            state = Above(*parent);
            if (parent->rect)
                state.Enter(parent->rect->Parts().group);
        }
        return state;
    }
};

Rect PixelBox(const RectTransform& rect, Vec2 shift) {
    Rect box = rect.WorldBox();
    return {box.x + shift.x, box.y + shift.y, box.width, box.height};
}

// Draws the object, then its children over it. Groups and shift are copies, so what a child adds
// to them doesn't reach its siblings; each mask or clip pushed here is popped again before the
// return.
void DrawTree(SceneObject& object, UiDrawList& list, GroupState groups, Vec2 shift, bool top) {
    if (!object.ActiveInHierarchy())
        return;
    if (!object.rect) {
        for (SceneObject* child : object.Children())
            DrawTree(*child, list, groups, shift, false);
        return;
    }
    const UiParts& parts = object.rect->Parts();
    if (!top && parts.canvas && parts.canvas->enabled && StartsLayer(*parts.canvas))
        return;
    groups.Enter(parts.group);
    if (groups.alpha <= 0)
        return;
    const Affine& world = object.World();
    if (object.rect->lift != 0) {
        Vec3 up = world.Direction({0, object.rect->lift, 0});
        shift += {up.x, up.y};
    }
    bool hasMask = parts.mask && parts.mask->enabled;
    bool hasClip = parts.clip && parts.clip->enabled;
    // Reads `shift` when it is called, which is before contentShift is added: the mask stays in
    // place while the content moves under it.
    auto pushMask = [&] {
        list.PushMask({PixelBox(*object.rect, shift), parts.mask->radius * world.x.Length(), 0, 0,
                       parts.mask->inverse});
    };
    // A hole is one in what lies below; the object's own picture is its rim.
    bool cutsItself = hasMask && !parts.mask->inverse;
    if (cutsItself)
        pushMask();
    if (parts.graphic && parts.graphic->enabled && (!hasMask || parts.mask->showGraphic)) {
        Affine place = world;
        place.origin += {shift.x, shift.y, 0};
        UiPainter painter{list, place, groups.alpha};
        parts.graphic->Draw(painter);
    }
    if (object.Children().empty()) {
        // The return below skips the shared cleanup, so the mask must come off here.
        if (cutsItself)
            list.PopMask();
        return;
    }

    float scale = world.x.Length();
    bool fades = false;
    if (hasMask && !cutsItself)
        pushMask();
    if (hasClip) {
        Rect box = PixelBox(*object.rect, shift);
        Vec2 soft = parts.clip->softness * scale;
        fades = soft != Vec2();
        if (fades) {
            // An edge that doesn't fade moves out of sight.
            const RectMask& clip = *parts.clip;
            // With box.x at 100, a softness of 20 pixels and fadesLeft off, the mask starts at 80
            // while the clip still cuts at 100.
            Vec2 low{clip.fadesLeft ? 0 : soft.x, clip.fadesBottom ? 0 : soft.y};
            Vec2 high{clip.fadesRight ? 0 : soft.x, clip.fadesTop ? 0 : soft.y};
            Vec2 size = box.Size() + low + high;
            list.PushMask(
                {{box.x - low.x, box.y - low.y, size.x, size.y}, 0, soft.x, soft.y, false});
        }
        list.PushClip(box);
    }
    if (object.rect->contentShift != Vec2()) {
        Vec3 aside = world.Direction({object.rect->contentShift.x, object.rect->contentShift.y, 0});
        shift += {aside.x, aside.y};
    }
    for (SceneObject* child : object.Children())
        DrawTree(*child, list, groups, shift, false);
    if (hasClip)
        list.PopClip();
    if (fades)
        list.PopMask();
    if (hasMask)
        list.PopMask();
}

// Is the point inside the mask's rectangle, without its rounded corners?
bool IsInside(const Mask& mask, Vec2 pixel) {
    const RectTransform& rect = *mask.object->rect;
    if (!rect.ContainsScreenPoint(pixel))
        return false;
    Vec2 half = rect.LocalRect().Size() / 2;
    Vec2 from = rect.FromScreen(pixel) - rect.LocalRect().Center();
    // The radius is held to half the shorter side. For half sizes 50 and 30 and radius 10, a point
    // at (48, 28) is (8, 8) into the corner; that is 11.3 long, so it lies outside the arc.
    float radius = std::max(0.f, std::min({mask.radius, half.x, half.y}));
    Vec2 intoCorner{std::abs(from.x) - half.x + radius, std::abs(from.y) - half.y + radius};
    return intoCorner.x <= 0 || intoCorner.y <= 0 || intoCorner.Length() <= radius;
}

// Collects what lies under a point from the front to the back; with `first` only the frontmost.
void HitTree(SceneObject& object, Vec2 pixel, GroupState groups, bool top, bool first,
             std::vector<SceneObject*>& hits) {
    // Front to back is the reverse of drawing: children from last to first, then the object
    // itself.
    if (!object.ActiveInHierarchy())
        return;
    const UiParts* parts = object.rect ? &object.rect->Parts() : nullptr;
    if (parts) {
        if (!top && parts->canvas && parts->canvas->enabled && StartsLayer(*parts->canvas))
            return;
        groups.Enter(parts->group);
        if (parts->clip && parts->clip->enabled && !object.rect->ContainsScreenPoint(pixel))
            return;
    }
    // A mask hides only the children from the pointer; the object's own graphic is still tested
    // below.
    bool childrenShow = !parts || !parts->mask || !parts->mask->enabled ||
                        IsInside(*parts->mask, pixel) != parts->mask->inverse;
    const auto& children = object.Children();
    for (size_t i = children.size(); childrenShow && i-- > 0;) {
        HitTree(*children[i], pixel, groups, false, first, hits);
        if (first && !hits.empty())
            return;
    }
    // Checked only after the children, because a group further down that ignores its parents may
    // take pointers again.
    if (!parts || !parts->graphic || !groups.blocks)
        return;
    Graphic& graphic = *parts->graphic;
    Vec2 local = object.rect->FromScreen(pixel);
    if (graphic.enabled && graphic.raycastTarget && object.rect->LocalRect().Contains(local) &&
        graphic.Hits(local))
        hits.push_back(&object);
}

std::vector<SceneObject*> Collect(Vec2 pixel, bool first) {
    std::vector<SceneObject*> hits;
    std::vector<Canvas*> layers = Layers();
    for (size_t i = layers.size(); i-- > 0 && !(first && !hits.empty());)
        if (layers[i]->receivesPointers)
            HitTree(*layers[i]->object, pixel, GroupState::Above(*layers[i]->object), true, first,
                    hits);
    return hits;
}
}  // namespace

bool Canvas::IsRoot() const {
    return !object->Parent() || !object->Parent()->GetComponentInParent<Canvas>();
}

// The last canvas found on the way up wins, so this is the topmost one.
Canvas& Canvas::Root() const {
    const Canvas* root = this;
    for (SceneObject* above = object->Parent(); above; above = above->Parent())
        if (Canvas* canvas = above->GetComponent<Canvas>())
            root = canvas;
    return const_cast<Canvas&>(*root);
}

float Canvas::ScaleFactor() const { return Root().object->LocalScale().x; }

void Canvas::FitToScreen() {
    if (!object->rect || !IsRoot())
        return;
    CanvasScaler* scaler = object->GetComponent<CanvasScaler>();
    float scale = scaler && scaler->enabled ? scaler->ScaleFor(Screen::size) : 1;
    if (scale <= 0)
        return;
    // For a screen of 1920 x 1080 and a scale of 1.5 the size delta becomes 1280 x 720 units and
    // the position (960, 540); the pivot must be the middle for the two to cover the screen.
    RectTransform& rect = *object->rect;
    rect.SetPivot({.5f, .5f});
    rect.SetSizeDelta(Screen::size / scale);
    object->SetLocalScale({scale, scale, scale});
    object->SetLocalPosition({Screen::size.x / 2, Screen::size.y / 2, object->LocalPosition().z});
}

void Canvas::DrawAll(UiDrawList& list) {
    for (Canvas* layer : Layers())
        DrawTree(*layer->object, list, GroupState::Above(*layer->object), {}, true);
}

SceneObject* Canvas::Hit(Vec2 pixel) {
    std::vector<SceneObject*> hits = Collect(pixel, true);
    return hits.empty() ? nullptr : hits.front();
}

std::vector<SceneObject*> Canvas::HitAll(Vec2 pixel) { return Collect(pixel, false); }

void Canvas::OnEnabled() {
    canvases.push_back(this);
    FitToScreen();
}

namespace {
// Now and then, the pictures of screens that were closed give their memory back. Those of the frame
// that was just drawn are held by its list.
void DropUnseenPages() {
    constexpr double every = 5;
    static double doneAt = 0;
    if (std::abs(Clock::RealTime() - doneAt) < every)
        return;
    doneAt = Clock::RealTime();
    SpriteLibrary::Shared().UnloadUnused();
}

// The interface lies over whatever the cameras saw.
const bool drawn = [] {
    // The order matters: the list is filled before the letters are uploaded, and both come before
    // the renderer draws. Unused pages go last, while the list still holds those just drawn.
    Program::drawInterface = [](Renderer& renderer) {
        static UiDrawList list;
        list.Clear();
        Canvas::DrawAll(list);
        UploadLetters();
        renderer.Draw(list);
        DropUnseenPages();
    };
    return true;
}();
}  // namespace

void Canvas::OnDisabled() { std::erase(canvases, this); }
