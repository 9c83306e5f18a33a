/*
 * Builds one sprite instance per draw from the picture, the object's placement and the material
 * values, and adds it to the view unless it is wholly transparent. LocalRect() gives its size and
 * pivot, measuring the texture first and the sprite only without one.
 */
#include "engine/world/SpriteRenderer.h"

#include "engine/gfx/WorldView.h"

REGISTER_COMPONENT(SpriteRenderer)

void SpriteRenderer::OnCreated() {
    // Read only at creation; a later change goes through SetSharedMaterial.
    if (!shader.empty())
        SetSharedMaterial(Material::Shared(shader));
}

Rect SpriteRenderer::LocalRect() const {
    Vec2 pixels = texture  ? Vec2{float(texture->Width()), float(texture->Height())}
                  : sprite ? sprite->pixels.Size()
                           : Vec2{};
    Vec2 size = pixels / pixelsPerUnit;
    // At 100 pixels per unit, 200 pixels are 2 units wide, and a pivot of .25 puts the left edge
    // at -.5. Flipped it lies at -1.5, so the pivot stays on the same spot of the picture.
    return {-size.x * (flipX ? 1 - pivot.x : pivot.x), -size.y * (flipY ? 1 - pivot.y : pivot.y),
            size.x, size.y};
}

void SpriteRenderer::Draw(WorldView& view, const Camera&) {
    static const PropertyName mainTexture = "_MainTex", offset = "_MainTex_Offset",
                              alpha = "_AlphaAmount", flashColor = "_FlashColor",
                              flashAmount = "_FlashAmount", multiplyColor = "_MultiplyColor",
                              multiplyAmount = "_MultiplyColorAmount", gray = "_GrayAmount",
                              blurX = "_BlurX", blurY = "_BlurY", stripes = "_HologramStripeColor",
                              hologram = "_HologramBlend";
    SpriteInstance shown;
    // A texture from the block is stretched over the usual rectangle, since LocalRect() does not
    // look into the block.
    shown.texture = block.Has(mainTexture) ? block.GetTexture(mainTexture) : texture;
    if (!shown.texture) {
        if (!sprite || !sprite->page)
            return;
        shown.texture = sprite->page->GetTexture();
        shown.uv = sprite->Uv();
    }
    Rect rect = LocalRect();
    // A flip starts at the opposite edge and runs back with a negative size: from -1.5 to .5 it
    // starts at .5 with a width of -2 and covers the same stretch.
    shown.place =
        object->World() *
        Affine::From({flipX ? rect.Max().x : rect.x, flipY ? rect.Max().y : rect.y, 0}, {},
                     {flipX ? -rect.width : rect.width, flipY ? -rect.height : rect.height, 1});
    // Added after the transform, so the shift is neither turned nor scaled with the object.
    shown.place.origin += object->DrawnShift();
    shown.order = sortingOrder;
    // A shared material without this property leaves the colour's own alpha alone, even if the
    // block sets one.
    shown.color =
        color.WithAlpha(color.a * (SharedMaterial()->HasProperty(alpha) ? Property(alpha) : 1));
    shown.flash = ColorProperty(flashColor).WithAlpha(Property(flashAmount));
    shown.multiply = ColorProperty(multiplyColor).WithAlpha(Property(multiplyAmount));
    shown.hologram = ColorProperty(stripes).WithAlpha(Property(hologram));
    shown.gray = Property(gray);
    shown.blur = {Property(blurX), Property(blurY)};
    shown.offset = {VectorProperty(offset).x, VectorProperty(offset).y};
    if (shown.color.a > 0)
        view.sprites.push_back(std::move(shown));
}
