/*
 * Renders a character through its own camera into a texture that a sprite shows in its place.
 * While the component is enabled, the body sits on a layer reserved for such cameras, and it
 * returns to its former layer afterwards. Since all these characters share that layer, a
 * CameraPreRenderProcess on each camera moves the other bodies aside just before the camera draws
 * and puts them back right after. The bodies are found through a static list that each helper
 * joins at creation and leaves when destroyed.
 */
#include "presentation/places/SpriteFromRenderTexture.h"

#include "engine/base/ProgramLoad.h"
#include "engine/gfx/Texture.h"
#include "engine/world/Camera.h"
#include "engine/world/FigureRenderer.h"
#include "engine/world/SpriteRenderer.h"

REGISTER_COMPONENT(CameraPreRenderProcess)

REGISTER_COMPONENT(SpriteFromRenderTexture)

namespace {
const AtProgramLoad reset(100, [] { CameraPreRenderProcess::allSpineMeshRenderers.clear(); });
// Layer 30, where the other bodies wait while one camera draws.
constexpr int nobodysLayer = SpriteFromRenderTexture::hideLayer - 1;
}  // namespace

void SpriteFromRenderTexture::OnCreated() {
    // The lookups rely on the nesting: this object's parent is the holder, and the holder's parent
    // is the root with the body and the camera.
    _holder = object->Parent();
    _mainObj = _holder->Parent();
    _sprRend = GetComponent<SpriteRenderer>();
    originalRenderer = _mainObj->GetComponentInChildren<FigureRenderer>(true);
    charCam = _mainObj->GetComponentInChildren<Camera>(true);
    _renderTexture = RenderTexture::Create(size, size);
    charCam->target = _renderTexture;
    charCam->onlyLayer = hideLayer;
    // Added after the body is in place, as the helper searches for it from the camera's parent in
    // its own OnCreated.
    charCam->object->AddComponent<CameraPreRenderProcess>();
    RenderTextureToSprite();
}

void SpriteFromRenderTexture::RenderTextureToSprite() { _sprRend->texture = _renderTexture; }

void SpriteFromRenderTexture::OnEnabled() {
    _sprRend->enabled = true;
    // Has to be read before the next line overwrites it, or the disabling couldn't restore the
    // layer.
    oriLayer = originalRenderer->object->layer;
    originalRenderer->object->layer = hideLayer;
    charCam->object->SetActive(true);
    eventEnable(*_sprRend);
}

void SpriteFromRenderTexture::OnDisabled() {
    _sprRend->enabled = false;
    originalRenderer->object->layer = oriLayer;
    charCam->object->SetActive(false);
    eventDisable(*_sprRend);
}

void SpriteFromRenderTexture::OnDestroyed() {
    // The camera may be gone before this component; if it lives on, it must not keep the texture
    // as its target.
    if (charCam)
        charCam->target = nullptr;
    _renderTexture = nullptr;
}

void CameraPreRenderProcess::OnCreated() {
    _spineMeshRenderer = object->Parent()->GetComponentInChildren<FigureRenderer>(true);
    allSpineMeshRenderers.push_back(_spineMeshRenderer);
    Camera& camera = *GetComponent<Camera>();
    camera.eventBeforeRender.Add(this, [this] { ShowOthers(false); });
    camera.eventAfterRender.Add(this, [this] { ShowOthers(true); });
}

void CameraPreRenderProcess::ShowOthers(bool show) {
    constexpr int hideLayer = SpriteFromRenderTexture::hideLayer;
    // Only bodies on the expected layer move: hiding takes those on 31 to 30, showing takes those
    // on 30 back. A character that isn't shown as a picture at the time keeps its normal layer.
    for (Drawable* body : allSpineMeshRenderers)
        if (body && body != _spineMeshRenderer.Get() &&
            body->object->layer == (show ? nobodysLayer : hideLayer))
            body->object->layer = show ? hideLayer : nobodysLayer;
}

void CameraPreRenderProcess::OnDestroyed() {
    // Clears out entries whose body is already gone along with its own.
    std::erase_if(allSpineMeshRenderers, [this](const auto& body) {
        return !body || body.Get() == _spineMeshRenderer.Get();
    });
}
