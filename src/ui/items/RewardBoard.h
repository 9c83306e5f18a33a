#pragma once

#include <vector>

#include "engine/ui/UiParticles.h"
#include "ui/framework/FrameMotion.h"
#include "ui/framework/widgets/GridFitter.h"
#include "ui/items/Item.h"

// The board on which rewards lie: as large as they need, and they as large as they are few. A
// single one stands without a board, with its name and a burst in the colour of its rank.
class RewardBoard : public Component {
    COMPONENT(RewardBoard, Component, banner, subtitle, button, cells, rays, motion, textName,
              burst, face)
    REQUIRED(banner, subtitle, button, cells, rays, motion, textName, burst, face)

    Ref<SceneObject> banner, subtitle, button;  // above and below the board
    Ref<GridFitter> cells;
    Ref<SceneObject> rays;
    Ref<FrameMotion> motion;  // dims the room around it
    Ref<Label> textName;
    Ref<UiParticles> burst;
    Ref<Graphic> face;  // the board's own picture

    // `small`: all that there is to see is a few coins, so the screen behind stays visible.
    void Fit(const std::vector<Ref<Item>>& items, bool small);

private:
    void ArrangeCells(const std::vector<Ref<Item>>& items, int shown, bool small);
    void Place(Vec2 size, bool small);
};
