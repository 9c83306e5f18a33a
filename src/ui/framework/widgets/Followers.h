#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

// Small components that keep one widget in step with another.

// Moves whenever its target does, by as much.
class PositionFollower : public Component {
    COMPONENT(PositionFollower, Component, target)
    REQUIRED(target)

    Ref<SceneObject> target;
    Vec3 targetPos;

    void OnEnabled() override { targetPos = target->Position(); }
    void OnLateFrame() override;
};

class SizeFollower : public Component {
    COMPONENT(SizeFollower, Component, leader, follwer, sizeOffset)
    REQUIRED(leader, follwer)

    Ref<RectTransform> leader, follwer;
    Vec2 sizeOffset;
    Vec2 sizeDelta;

    void OnEnabled() override { Follow(); }
    void OnLateFrame() override;

private:
    void Follow();
};

// Shows some objects exactly while its own is hidden.
class ReverseVisible : public Component {
    COMPONENT(ReverseVisible, Component, objects)

    std::vector<Ref<SceneObject>> objects;

    void OnEnabled() override { SetAll(false); }
    void OnDisabled() override { SetAll(true); }

private:
    void SetAll(bool value);
};

// Hides some objects, once each time its own appears.
class Disabler : public Component {
    COMPONENT(Disabler, Component, components)

    std::vector<Ref<SceneObject>> components;

    void OnEnabled() override;
};

// Shows another label's text.
class TextMeshSync : public Component {
    COMPONENT(TextMeshSync, Component, targetText)

    Ref<Label> targetText;  // none: the parent's
    Ref<Label> text;
    std::string str;

    void OnCreated() override;
    void OnLateFrame() override { Copy(); }

protected:
    void Copy();
};

// Copies another label's text once, instead of following it.
class TextMeshSync2 : public TextMeshSync {
    COMPONENT(TextMeshSync2, TextMeshSync)

    void OnLateFrame() override {}
};

// Shows another image's picture while that one is there.
class ImageSync : public Component {
    COMPONENT(ImageSync, Component, targetImage)

    Ref<Image> targetImage;  // none: the parent's
    Ref<Image> image;
    const Sprite* sprite = nullptr;

    void OnCreated() override;
    void OnLateFrame() override;

private:
    void Copy();
};
