#pragma once

#include <memory>
#include <string>

#include "engine/figure/Figure.h"
#include "engine/ui/Image.h"
#include "engine/world/Drawable.h"

class AttributeContainer;
class RenderTexture;

// Lets a hero breathe and cheer in the image it sits on, on the real clock. It brings its own
// camera, which works only while the image is shown.
class LivingHero : public Drawable {
    COMPONENT(LivingHero, Drawable, feet, plinth, backdrop)

    float feet = .1f;     // where it stands, as a part of the image's height
    Ref<Image> plinth;    // takes the colour of the hero's grade
    Ref<Image> backdrop;  // takes that of its element

    void Show(const AttributeContainer& hero);
    void Cheer();

    void OnCreated() override;
    void OnLateFrame() override;
    void OnDisabled() override;
    void Draw(WorldView& view, const Camera& from) override;

private:
    void Pose(const Figure& figure);
    void ShowPicture(std::shared_ptr<RenderTexture> picture);

    Ref<Camera> camera;
    std::string figureName;
    double shownAt = 0, cheersFrom = -10, cheersUntil = -10;
    FigurePose pose, idle, cheer;
};
