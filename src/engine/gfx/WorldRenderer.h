#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/gfx/Device.h"
#include "engine/gfx/ShaderProgram.h"
#include "engine/gfx/WorldView.h"

// Draws a world: moving shadows into a mask, figures and scenery, dark lines, the ground behind
// them, what fades in or out, flat pictures, and last all effects.
class WorldRenderer {
public:
    explicit WorldRenderer(const std::string& shaderFolder);
    ~WorldRenderer();

    void Draw(const WorldView& view, const Target& target);
    void Forget(const Figure* figure);

    int figuresDrawn = 0;
    unsigned ShapeTexture() const { return shapeTexture; }  // of effects, see EffectShapes

private:
    // What sets one figure apart, as the shader reads it.
    struct Instance {
        float flash[4], multiply[4];
        float gray, alpha, jointColumn, jointRow;
        float precedence;
    };

    // A figure on the graphics card and those of its kind in this view.
    struct Kind {
        unsigned geometry = 0;
        int triangles = 0, lineTriangles = 0;
        std::vector<const FigureInstance*> members;
        std::vector<Instance> instances;
        int solid = 0, solidLines = 0, fadingLines = 0;  // how many; fading ones follow solid ones
    };

    struct ShadowVertex {
        float x, z, u, v, body, foot;
    };

    struct ShadowMask {
        int width = 0, height = 0;
        unsigned drawn = 0, soft = 0;  // textures
        Target drawnTarget, softTarget;
    };

    Kind& KindOf(const Figure& figure);
    void Gather(const WorldView& view);
    void PlaceJoints(const FigureInstance& member, Instance& instance);
    void AddShadows(const FigureInstance& member, const Affine* joints);
    void AddEllipse(float x, float z, float xx, float xz, float zz, float body, float foot);
    ShadowMask& MaskFor(const Target& target);
    unsigned DrawShadows(const WorldView& view, const Target& target);
    void SetFrame(const WorldView& view, const Target& target);
    void DrawKinds(ShaderProgram& program, bool lines, bool fading, DrawCall state);
    void DrawScenery(const WorldView& view, const Target& target);
    void DrawGround(const WorldView& view, unsigned mask);
    void DrawSprites(const WorldView& view);
    void DrawEffects(const WorldView& view);
    void SplitColors(const WorldView& view, const Target& target);

    ShaderProgram figureProgram, fineProgram, sceneryProgram, lineProgram, shadowProgram,
        blurProgram;
    ShaderProgram sheetProgram, landProgram, waterProgram, effectProgram, splitProgram,
        spriteProgram;
    unsigned square, groundGrid, shadowGeometry, effectGeometry;
    unsigned jointTexture, shapeTexture, noShadows;
    int groundCorners = 0;

    std::map<const Figure*, Kind> kinds;
    std::vector<float> jointRows;
    int jointColumn = 0, jointRow = 0;
    std::vector<ShadowVertex> shadowVertices;
    std::vector<ShadowMask> masks;
    EffectBatch air;
    std::vector<EffectBatch::Vertex> effectVertices;
    ShadowMask splitCopy;
};
