#pragma once

#include <array>

#include "engine/loop/Tween.h"
#include "engine/ui/Graphic.h"

// A straight line between points of its rectangle's pivot.
class UILine : public Graphic {
    COMPONENT(UILine, Graphic, thickness)

    float thickness = 4;
    std::array<Vec2, 2> points;

    void Draw(UiPainter& painter) override;
};

// Shoots a line from one place to another: its head runs ahead, its tail follows.
class UILineAni : public Component {
    COMPONENT(UILineAni, Component)

    Ref<UILine> line;

    void ShowAni(Vec2 from, Vec3 to, float dur);

    void OnCreated() override { line = GetComponent<UILine>(); }
    void OnEnabled() override { line->points = {}; }
    void OnDisabled() override;

private:
    Tween MovePoint(int index, Vec2 to, float dur);

    Tween tween0, tween1;
};
