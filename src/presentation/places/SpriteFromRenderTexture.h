#pragma once

#include <memory>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

class Camera;
class Drawable;
class RenderTexture;
class SpriteRenderer;

// Shows a live character as a flat picture in the world. The character's root holds its body, a
// camera that sees only it, and two levels below the picture that this sits on.
class SpriteFromRenderTexture : public Component {
    COMPONENT(SpriteFromRenderTexture, Component)

    static constexpr int size = 256;
    static constexpr int hideLayer = 31;  // that no other camera draws

    Ref<SpriteRenderer> _sprRend;
    Ref<SceneObject> _mainObj, _holder;
    Ref<Drawable> originalRenderer;
    Ref<Camera> charCam;
    Event<SpriteRenderer&> eventEnable, eventDisable;
    int oriLayer = 0;

    // The picture shows the very texture that the camera draws into, so nothing is copied.
    void RenderTextureToSprite();

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    std::shared_ptr<RenderTexture> _renderTexture;
};

// Lets the camera of one character see that character alone.
class CameraPreRenderProcess : public Component {
    COMPONENT(CameraPreRenderProcess, Component)

    static inline std::vector<Ref<Drawable>> allSpineMeshRenderers;  // every such body

    void OnCreated() override;
    void OnDestroyed() override;

private:
    void ShowOthers(bool show);

    Ref<Drawable> _spineMeshRenderer;
};
