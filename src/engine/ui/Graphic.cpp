/*
 * Gives a graphic a material of its own, cloned at first need and then kept.
 */
#include "engine/ui/Graphic.h"

REGISTER_COMPONENT(Graphic)

Material& Graphic::OwnMaterial() {
    if (!material || !material->IsCopy())
        material = (material ? material : Material::DefaultUi())->Clone();
    return *material;
}
