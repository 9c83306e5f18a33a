#pragma once

#include <string_view>
#include <vector>

#include "engine/ui/Image.h"
#include "engine/world/SpriteRenderer.h"

struct VnRangeInt {
    FIELDS(VnRangeInt, start, end)
    int start = 0, end = 0;  // both included
    int Length() const { return end - start + 1; }
};

ENUM(VnLoopType, Repeat, PingPong, OneShotToEnd)

// Pictures in a row, one of which counts.
class VnSpriteFrames : public Component {
    COMPONENT(VnSpriteFrames, Component, frames, _frame)

    std::vector<const Sprite*> frames;

    int frame() const { return _frame; }
    virtual void SetFrame(int value) { _frame = value; }
    void SetFrameToNext() { SetFrame(Held(_frame + 1)); }
    void SetFrameToPrev() { SetFrame(Held(_frame - 1)); }
    void SetFrameToFirst() { SetFrame(0); }
    void SetFrameToLast() { SetFrame(int(frames.size()) - 1); }

    int FindFrameIdxByName(std::string_view spriteName) const;  // -1 when there is none
    const Sprite* FindSpriteByName(std::string_view spriteName) const;

protected:
    int Held(int value) const;

public:
    int _frame = 0;  // written by files
};

// Shows them one after another on an image or a sprite of the world: so many a second, round and
// round, there and back, or once. After a long frame it catches up one picture a frame.
class VnSpritePlayer : public VnSpriteFrames {
    COMPONENT(VnSpritePlayer, VnSpriteFrames, sprRend, uiImage, autoPlay, frameRate, loopType,
              useLoopRange, loopRange, reverse, selfTimeScale, ignoreTimeScale)

    Ref<SpriteRenderer> sprRend;
    Ref<Image> uiImage;
    bool autoPlay = true;
    float frameRate = 24;
    VnLoopType loopType = VnLoopType::Repeat;
    bool useLoopRange = false;
    VnRangeInt loopRange;
    bool reverse = false;  // mirrored about the picture it began with
    float selfTimeScale = 1;
    bool ignoreTimeScale = false;

    void SetFrame(int value) override;
    void Restart();
    void Reset();  // the same, and where it has nothing to show on it takes what its object has
    void InitFrameTime();
    void UpdateFrame();
    void AdvanceFrame();

    void OnCreated() override;
    void OnFrame() override;

private:
    void FindSurfaces();

    float time = 0, _frameTimeStep = 0, _nextFrameTime = 0;
    int _internalFrame = -1;  // counts on, however the shown picture goes; -1 before the start
    int _internalFrameCount = 0;
    int _startFrame = -1;
    bool _rangeReported = false;
};
