/*
 * At its creation a sprite gets its tint and a texture offset; the offset goes into its own
 * material, so that sprites sharing the material don't shift with it.
 */
#include "presentation/parts/MaterialChanger.h"

#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(MaterialTilingOffset)

REGISTER_COMPONENT(MaterialChanger)

void MaterialTilingOffset::OnCreated() {
    if (!r)
        r = GetComponent<SpriteRenderer>();
    if (!r)
        return;
    r->OwnMaterial().SetVector("_MainTex_Offset", {xOffset, yOffset, 0, 0});
    r->color = color;
}
