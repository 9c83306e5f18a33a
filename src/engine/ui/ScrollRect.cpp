/*
 * Scrolls by writing the anchored position of the content; the view itself never moves. The drag
 * and wheel handlers and the setters move it at once, and OnLateFrame then springs it back, lets
 * it glide, sets the edge fades and raises the change event. ContentInView measures where the
 * content lies, Overshoot turns that into the way back to the edge, and MoveContent keeps a locked
 * axis still for every caller. Dragging gathers velocity frame by frame, and OnLateFrame spends it
 * once the finger is off.
 */
#include "engine/ui/ScrollRect.h"

#include <cmath>

#include "engine/loop/Clock.h"
#include "engine/ui/RectMask.h"

REGISTER_COMPONENT(ScrollRect)

namespace {
// The further it is pulled past the end, the less it gives way.
float Rubber(float over, float length) {
    // An empty view would divide by zero below.
    if (length <= 0)
        return 0;
    // Grows with the pull but stays under 1, so the gap never reaches the length of the view.
    // Pulled 100 past the end of a view of 200: 1 - 1 / 1.275 is about .22, which lets it give way
    // by some 43.
    float part = 1 - 1 / (std::abs(over) * .55f / length + 1);
    return part * length * (over < 0 ? -1.f : 1.f);
}
}  // namespace

// The content's rectangle in the view's own units, taken through world space because the two may
// have different parents and scales. Two opposite corners are enough only while the content isn't
// turned against the view.
Rect ScrollRect::ContentInView() const {
    RectTransform& view = View();
    Rect rect = content->LocalRect();
    auto inView = [&](Vec2 corner) {
        Vec3 world = content->object->TransformPoint({corner.x, corner.y, 0});
        Vec3 local = view.object->InverseTransformPoint(world);
        return Vec2{local.x, local.y};
    };
    Vec2 low = inView(rect.Min()), high = inView(rect.Max());
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// How far the content would have to move back so that no gap shows after moving by `delta`.
Vec2 ScrollRect::Overshoot(Vec2 delta) const {
    if (movementType == MovementType::unrestricted)
        return {};
    // The result is added to a position, so it is negative where the content has to go left or
    // down. With a view from 0 to 100, content from 20 to 320 gives -20.
    Rect view = View().LocalRect(), inner = ContentInView();
    auto back = [](float low, float high, float viewLow, float viewHigh, bool fromHigh) {
        // Content that is shorter than the view stays at its start.
        if (high - low <= viewHigh - viewLow)
            return fromHigh ? viewHigh - high : viewLow - low;
        return low > viewLow ? viewLow - low : high < viewHigh ? viewHigh - high : 0.f;
    };
    // Tests the place after the move, so callers can correct a goal before anything is written.
    Vec2 low = inner.Min() + delta, high = inner.Max() + delta;
    // Short content starts at the left, but at the top when vertical, hence the different last
    // argument.
    return {horizontal ? back(low.x, high.x, view.x, view.Max().x, false) : 0,
            vertical ? back(low.y, high.y, view.y, view.Max().y, true) : 0};
}

void ScrollRect::MoveContent(Vec2 position) {
    Vec2 now = content->AnchoredPosition();
    if (!horizontal)
        position.x = now.x;
    if (!vertical)
        position.y = now.y;
    content->SetAnchoredPosition(position);
}

Vec2 ScrollRect::NormalizedPosition() const {
    if (!content)
        return {};
    Rect view = View().LocalRect(), inner = ContentInView();
    // With next to nothing hidden the division would blow up. The values for short content, 0 and
    // 1, name the left and upper edge, where SetNormalizedPosition puts it too.
    auto part = [](float hidden, float before, float whenShort) {
        return hidden > .01f ? Clamp01(before / hidden) : whenShort;
    };
    return {part(inner.width - view.width, view.x - inner.x, 0),
            part(inner.height - view.height, view.y - inner.y, 1)};
}

void ScrollRect::SetNormalizedPosition(Vec2 position) {
    if (!content)
        return;
    Rect view = View().LocalRect(), inner = ContentInView();
    // Where the content's lower left corner should lie in the view. With a view from 0 to 100 and
    // content 300 wide, .25 of the hidden 200 puts it at -50.
    Vec2 goal{view.x - Clamp01(position.x) * (inner.width - view.width),
              view.y - Clamp01(position.y) * (inner.height - view.height)};
    if (inner.width <= view.width)
        goal.x = view.x;
    if (inner.height <= view.height)
        goal.y = view.Max().y - inner.height;
    // The goal is a corner, not an anchored position, so only the difference from the present
    // corner is added.
    MoveContent(content->AnchoredPosition() + goal - inner.Min());
    velocity = {};
}

void ScrollRect::SetVerticalNormalizedPosition(float position) {
    SetNormalizedPosition({NormalizedPosition().x, position});
}

void ScrollRect::SetHorizontalNormalizedPosition(float position) {
    SetNormalizedPosition({position, NormalizedPosition().y});
}

// The first pointer owns the drag until it ends; OnDrag and OnEndDrag compare the id kept here.
void ScrollRect::OnBeginDrag(PointerEvent& event) {
    if (!content || dragging || event.IsSecondary())
        return;
    dragging = true;
    dragPointer = event.pointerId;
    dragStart = View().FromScreen(event.position);
    contentStart = content->AnchoredPosition();
}

void ScrollRect::OnDrag(PointerEvent& event) {
    if (!dragging || event.pointerId != dragPointer || !content)
        return;
    // Reckoned from the start of the drag, not from the last event, so the rubber's shortening
    // doesn't add up over the events.
    Vec2 goal = contentStart + View().FromScreen(event.position) - dragStart;
    Vec2 over = Overshoot(goal - content->AnchoredPosition());
    // Puts the goal right at the edge. An elastic list then gets a part of the pull back: with
    // over at -100 in a view of 200, it ends about 43 past the edge.
    goal += over;
    if (movementType == MovementType::elastic) {
        Vec2 view = View().Size();
        goal -= {Rubber(over.x, view.x), Rubber(over.y, view.y)};
    }
    MoveContent(goal);
}

void ScrollRect::OnEndDrag(PointerEvent& event) {
    if (event.pointerId == dragPointer)
        dragging = false;
}

void ScrollRect::OnScroll(PointerEvent& event) {
    if (!content)
        return;
    Vec2 delta = event.scrollDelta * -scrollSensitivity;
    // A list that only moves sideways takes the upright wheel too. At a sensitivity of 60, a
    // scroll of (0, 1) becomes (0, -60) and then (60, 0).
    if (!vertical)
        delta = {delta.x != 0 ? delta.x : -delta.y, 0};
    Vec2 goal = content->AnchoredPosition() + delta;
    // The wheel stops at the edge even in an elastic list.
    MoveContent(goal + Overshoot(delta));
    velocity = {};
}

void ScrollRect::OnLateFrame() {
    // Folded flat, everything seems to lie beside the view.
    constexpr float flat = .01f;
    if (Vec3 scale = object->WorldScale(); !content || scale.x < flat || scale.y < flat)
        return;
    float seconds = Clock::Delta(ClockKind::real);
    if (seconds <= 0)
        return;
    Vec2 now = content->AnchoredPosition();
    Vec2 over = Overshoot({});
    if (!dragging && (over != Vec2() || velocity != Vec2())) {
        auto glide = [&](float& place, float& speed, float back) {
            // The exponential makes the spring independent of the frame rate: at an elasticity of
            // .1, a sixtieth of a second covers about 28% of the way left. It would never quite
            // arrive, so the next branch jumps the last tenth of a unit.
            if (movementType == MovementType::elastic && std::abs(back) > .1f) {
                // Springs back to the edge without swinging.
                float step = back * (1 - std::exp(-seconds * 2 / std::max(elasticity, .01f)));
                place += step;
                speed = 0;
            } else if (std::abs(back) > 0) {
                place += back;
                speed = 0;
            } else if (inertia) {
                // A power of the time, so that the glide is as long at any frame rate: at .135, a
                // speed of 1000 is down to 135 after a second. Below 1 it stops, or it would creep
                // on.
                speed *= std::pow(decelerationRate, seconds);
                speed = std::abs(speed) < 1 ? 0 : speed;
                place += speed * seconds;
            } else {
                speed = 0;
            }
        };
        Vec2 place = now;
        glide(place.x, velocity.x, over.x);
        glide(place.y, velocity.y, over.y);
        // The glide may have carried it past the edge within this frame; an elastic list is left
        // there and springs back from the next frame on.
        if (movementType == MovementType::clamped)
            place += Overshoot(place - now);
        MoveContent(place);
    } else if (dragging && inertia) {
        Vec2 speed = (now - lastPosition) / seconds;
        // Blends over several frames, so that one jerky frame doesn't decide the flick. At 60
        // frames a second each one counts for a sixth.
        velocity = Lerp(velocity, speed, Clamp01(seconds * 10));
    }
    lastPosition = content->AnchoredPosition();
    if (RectMask* mask = View().Parts().clip) {
        // Fades an edge only where more than one unit is hidden, so rounding doesn't make it
        // flicker.
        Rect view = View().LocalRect(), inner = ContentInView();
        mask->fadesLeft = inner.x < view.x - 1;
        mask->fadesBottom = inner.y < view.y - 1;
        mask->fadesRight = inner.Max().x > view.Max().x + 1;
        mask->fadesTop = inner.Max().y > view.Max().y + 1;
    }
    Vec2 normalized = NormalizedPosition();
    // Compared once a frame, so the event comes whoever moved the content, and once for several
    // moves.
    if (normalized != lastNormalized) {
        lastNormalized = normalized;
        eventValueChanged(normalized);
    }
}

// OnBeginDrag refuses while a drag is on, so one cut short here must not stay marked.
void ScrollRect::OnDisabled() {
    dragging = false;
    velocity = {};
}
