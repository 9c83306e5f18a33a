#pragma once

#include <memory>

#include "engine/gfx/Material.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/UiPainter.h"

// How much room a widget would like in one direction.
struct LayoutWish {
    float min = 0, preferred = 0;
    float flexible = 0;  // its share of what is left over
};

// Something that an interface object shows. Everything is read anew in each frame, so fields may
// simply be written.
class Graphic : public Component {
    COMPONENT(Graphic, Component, color, raycastTarget, material)

    virtual void Draw(UiPainter& painter) = 0;

    // Does a pointer at this place of the rectangle touch it?
    virtual bool Hits(Vec2 local) const { return true; }
    virtual LayoutWish Wish(int axis) { return {}; }
    // Asked once a frame: would it like another size than before?
    virtual bool WishChanged() { return false; }

    // The material to change for this graphic alone; a shared one is copied first.
    Material& OwnMaterial();

    Color color;
    bool raycastTarget = true;
    std::shared_ptr<Material> material;  // none: the plain one
    // Set by the control that it belongs to.
    float brightness = 1;
    bool sunk = false;  // lies on a face that is out of use, and dark
};
