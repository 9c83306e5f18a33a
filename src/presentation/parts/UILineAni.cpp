/*
 * ShowAni puts both ends of a line at the start, then sends point 0 and later point 1 to the goal
 * by tweens on real time. UILine draws whatever its two points hold at that moment, so equal
 * points show nothing. At the end the object switches itself off, and the disabling kills the
 * tweens and clears the points.
 */
#include "presentation/parts/UILineAni.h"

#include "core/async/VnBehaviourExtension.h"

REGISTER_COMPONENT(UILineAni)

REGISTER_COMPONENT(UILine)

void UILine::Draw(UiPainter& painter) {
    Vec2 way = points[1] - points[0];
    // Also keeps the division by the length below from meeting zero.
    if (way.Length() < 0.01f)
        return;
    // Half the thickness at a right angle to the line: a way of (10, 0) with a thickness of 4
    // gives (0, 2).
    Vec2 side = Vec2{-way.y, way.x} * (thickness / 2 / way.Length());
    Vec2 corners[] = {points[0] - side, points[1] - side, points[1] + side, points[0] + side};
    Vec2 uvs[4];
    painter.list.Begin(nullptr, material);
    painter.Polygon(corners, uvs, color);
}

Tween UILineAni::MovePoint(int index, Vec2 to, float dur) {
    Ref<UILine> moved = line;
    return Tween::To([moved, index] { return moved->points[size_t(index)]; },
                     [moved, index](Vec2 point) { moved->points[size_t(index)] = point; }, to, dur,
                     ClockKind::real)
        .SetEase(Ease::OutExpo)
        .SetTarget(line);
}

void UILineAni::ShowAni(Vec2 from, Vec3 to, float dur) {
    line->points = {from, from};
    tween0 = MovePoint(0, {to.x, to.y}, dur * 0.2f);
    // With a dur of 1, the head runs from 0 to 0.2, the tail from 0.6 to 0.8, and the object goes
    // off at 1.
    tween1 = MovePoint(1, {to.x, to.y}, dur * 0.2f).SetDelay(dur * 0.6f);
    DelayCallIgnoreTimeScale(this, dur, [this] { object->SetActive(false); });
}

void UILineAni::OnDisabled() {
    tween0.Kill();
    tween1.Kill();
    line->points = {};
}
