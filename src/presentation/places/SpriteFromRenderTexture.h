#pragma once

#include <memory>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

class Camera;
class Drawable;
class Image;
class RenderTexture;

// Shows a live character as a flat picture. The character's root holds its body, a camera that sees
// only it, and two levels below the picture that this sits on.
class SpriteFromRenderTexture : public Component {
    COMPONENT(SpriteFromRenderTexture, Component)

    static constexpr int size = 256;
    static constexpr int hideLayer = 31;  // that no other camera draws

    Ref<Image> _sprRend;
    Ref<SceneObject> _mainObj, _holder;
    Ref<Drawable> originalRenderer;
    Ref<Camera> charCam;
    Event<Image&> eventEnable, eventDisable;
    int oriLayer = 0;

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
