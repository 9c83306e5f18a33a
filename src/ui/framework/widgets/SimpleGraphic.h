/*
 * Draws a single quad that shows the whole texture, from 0 to 1 both ways, tinted with the
 * graphic's color.
 */
#pragma once

#include "core/present/VnTextureUtil.h"
#include "engine/ui/Graphic.h"

// A texture stretched over its rectangle.
class SimpleGraphic : public Graphic {
    COMPONENT(SimpleGraphic, Graphic, texture)

    std::shared_ptr<Texture> texture;

    void Draw(UiPainter& painter) override {
        painter.list.Begin(texture, material);
        painter.Quad(object->rect->LocalRect(), {0, 0, 1, 1}, color);
    }
};
