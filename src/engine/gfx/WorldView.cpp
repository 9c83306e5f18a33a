/*
 * Bends headings so that a figure's face is seen, builds the transform it is drawn with, and fills
 * in the values that effects drive. StandingFigure passes a true heading through ShownHeading to
 * LeaningFigure, which expects one already bent. HeadingWithFace yields such a heading too, but
 * needs the one shown before.
 */
#include "engine/gfx/WorldView.h"

#include "engine/gfx/Material.h"

float ShownHeading(float heading) {
    heading = std::remainder(heading, 360.f);
    float angle = std::abs(heading);
    // Front and back stay as they are and the sides are pulled in: 90 becomes 90 - 38 = 52, -90
    // becomes -52.
    return std::copysign(angle - 38 * std::sin(angle * DegreesToRadians), heading);
}

float HeadingWithFace(float heading, float shown) {
    constexpr float farthest = 50, clearlyAside = 0.4f;
    heading = std::remainder(heading, 360.f);
    float aside = std::sin(heading * DegreesToRadians);
    bool looksAway = std::abs(heading) > 90;
    // With -50 shown, a heading of 170 (sine 0.17) stays at -50, but 150 (sine 0.5) goes over to
    // 50.
    float side = looksAway && std::abs(aside) < clearlyAside ? shown : heading;
    return std::copysign(std::min(std::abs(ShownHeading(heading)), farthest), side);
}

Affine LeaningFigure(Vec3 position, float shownHeading, float scale, float tilt) {
    constexpr float lean = -14;
    Quat turn = Quat::AroundAxis({1, 0, 0}, lean) * Quat::Yaw(shownHeading) *
                Quat::AroundAxis({1, 0, 0}, tilt);
    return Affine::From(position, turn, {scale, scale, scale});
}

Affine StandingFigure(Vec3 position, float heading, float scale, float tilt) {
    return LeaningFigure(position, ShownHeading(heading), scale, tilt);
}

void FigureInstance::Apply(const Material& material, const PropertyBlock& own) {
    static const PropertyName flash("_FlashColor"), flashed("_FlashAmount"),
        multiply("_MultiplyColor"), multiplied("_MultiplyColorAmount"), gray("_GrayAmount"),
        faded("_AlphaAmount");
    auto from = [&](PropertyName name) -> const PropertyBlock& {
        return own.Has(name) ? own : material;
    };
    flashColor = from(flash).GetColor(flash);
    flashAmount = from(flashed).GetFloat(flashed);
    multiplyColor = from(multiply).GetColor(multiply);
    multiplyAmount = from(multiplied).GetFloat(multiplied);
    grayAmount = from(gray).GetFloat(gray);
    // Without this property in the material the figure is opaque, even if the block sets a value.
    alpha = material.HasProperty(faded) ? from(faded).GetFloat(faded) : 1;
}
