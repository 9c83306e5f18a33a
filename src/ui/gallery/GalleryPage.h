#pragma once

#include <string>
#include <vector>

#include "engine/gfx/Sprite.h"
#include "engine/ui/Label.h"
#include "engine/world/EffectPlayer.h"

// A page of the gallery that shows many things a few at a time, with buttons to turn its leaves.
// Its object has the children "ButtonPrev", "ButtonNext" and "TextLeaf".
class GalleryPage : public Component {
    COMPONENT(GalleryPage, Component)

    void OnCreated() override;
    void OnEnabled() override { Turn(0); }
    void OnDisabled() override { Clear(); }

protected:
    virtual int LeafCount() const = 0;
    virtual void ShowLeaf(int leaf) = 0;
    virtual std::string LeafName(int leaf) const;
    virtual void Clear() {}
    void Turn(int by);
    void OnClick(const char* child, std::function<void()> action);

    int leaf = 0;
};

// Things that stand on the battlefield, each with its name below it.
class GalleryStage : public GalleryPage {
    COMPONENT(GalleryStage, GalleryPage, columns, rows, spacing)

    int columns = 6, rows = 2;
    Vec2 spacing{4.2f, 7};  // world units

protected:
    int PerLeaf() const { return columns * rows; }
    int LeafCount() const override { return (int(names.size()) + PerLeaf() - 1) / PerLeaf(); }
    void ShowLeaf(int leaf) override;
    void Clear() override;
    virtual SceneObject& Make(const std::string& name, SceneObject& parent) = 0;
    // Adds what the canvas shows of the thing at this place: its name.
    virtual void Describe(const std::string& name, Vec3 place);
    SceneObject& PutOver(const char* widget, Vec3 place);

    std::vector<std::string> names;
    std::vector<Ref<SceneObject>> shown;
};

// All figures, in whichever of their clips the player chooses.
class GalleryFigures : public GalleryStage {
    COMPONENT(GalleryFigures, GalleryStage)

    void OnCreated() override;
    void OnFrame() override;

protected:
    SceneObject& Make(const std::string& name, SceneObject& parent) override;
    std::string LeafName(int leaf) const override;

private:
    void TurnClip(int by);

    std::vector<std::string> clips;
    int clip = 0;
    double began = 0;
};

class GalleryEffects : public GalleryStage {
    COMPONENT(GalleryEffects, GalleryStage)

    void OnCreated() override;
    void OnFrame() override;

protected:
    SceneObject& Make(const std::string& name, SceneObject& parent) override;
    void Describe(const std::string& name, Vec3 place) override;
};

// Every picture of the interface.
class GalleryIcons : public GalleryPage {
    COMPONENT(GalleryIcons, GalleryPage, columns, rows)

    int columns = 13, rows = 6;

    void OnCreated() override;

protected:
    int LeafCount() const override;
    void ShowLeaf(int leaf) override;
    std::string LeafName(int leaf) const override;

private:
    std::vector<const Sprite*> sprites;
};

// A ball for each way to move from here to there.
class GalleryTweens : public Component {
    COMPONENT(GalleryTweens, Component)

    void OnCreated() override;
    void OnEnabled() override;
};

// A button for each sound.
class GallerySounds : public Component {
    COMPONENT(GallerySounds, Component)

    void OnCreated() override;
};

// A button for each language; every text follows.
class GalleryLanguages : public Component {
    COMPONENT(GalleryLanguages, Component)

    void OnCreated() override;
};
