/*
 * Plays a row of pictures by collecting time in OnFrame and taking one step whenever the next one
 * is due. AdvanceFrame works out the picture from running counters that don't wrap, and
 * UpdateFrame puts it on the sprite renderer, the image or both. An _internalFrame of -1 marks a
 * player that hasn't started; the next OnFrame then sets its starting picture.
 */
#include "core/present/VnSpritePlayer.h"

#include <algorithm>
#include <utility>

#include "core/log/Trace.h"
#include "core/math/Maths.h"
#include "engine/gfx/Sprite.h"
#include "engine/loop/Clock.h"

REGISTER_COMPONENT(VnSpritePlayer)

REGISTER_COMPONENT(VnSpriteFrames)

int VnSpriteFrames::Held(int value) const {
    // Without frames the upper bound is -1, and the outer max still gives 0.
    return std::max(0, std::min(value, int(frames.size()) - 1));
}

int VnSpriteFrames::FindFrameIdxByName(std::string_view spriteName) const {
    for (size_t i = 0; i < frames.size(); i++)
        if (frames[i] && frames[i]->name == spriteName)
            return int(i);
    return -1;
}

const Sprite* VnSpriteFrames::FindSpriteByName(std::string_view spriteName) const {
    int index = FindFrameIdxByName(spriteName);
    return index < 0 ? nullptr : frames[size_t(index)];
}

void VnSpritePlayer::SetFrame(int value) {
    _frame = frames.empty() ? value : Held(value);
    if (frames.empty())
        return;
    // A player that hasn't started keeps its -1, or OnFrame would skip the start.
    if (_internalFrame != -1)
        _internalFrame = _frame;
    UpdateFrame();
}

void VnSpritePlayer::UpdateFrame() {
    // A loop range may reach past the frames; the last picture then stays on show.
    if (_frame < 0 || _frame >= int(frames.size()))
        return;
    if (sprRend)
        sprRend->sprite = frames[size_t(_frame)];
    if (uiImage)
        uiImage->sprite = frames[size_t(_frame)];
}

void VnSpritePlayer::InitFrameTime() {
    _internalFrame = -1;
    _internalFrameCount = 0;
    _rangeReported = false;
    time = 0;
    // The rate is read only here, so a new frameRate needs another InitFrameTime or Restart. It
    // must not be 0.
    _frameTimeStep = _nextFrameTime = 1 / frameRate;
}

void VnSpritePlayer::Restart() {
    InitFrameTime();
    if (_startFrame != -1)
        _frame = _startFrame;
    UpdateFrame();
}

void VnSpritePlayer::FindSurfaces() {
    if (!sprRend)
        sprRend = GetComponent<SpriteRenderer>();
    if (!uiImage)
        uiImage = GetComponent<Image>();
}

void VnSpritePlayer::Reset() {
    FindSurfaces();
    Restart();
}

void VnSpritePlayer::OnCreated() {
    FindSurfaces();
    InitFrameTime();
}

void VnSpritePlayer::OnFrame() {
    if (_internalFrame == -1) {
        if (useLoopRange)
            SetFrame(loopRange.start);
        _internalFrame = useLoopRange ? loopRange.start : _frame;
    }
    // Taken once, after the range has set its start; Restart returns to it and reverse mirrors
    // about it.
    if (_startFrame == -1)
        _startFrame = _frame;
    if (!autoPlay)
        return;
    time += Clock::Delta(ignoreTimeScale ? ClockKind::real : ClockKind::game) * selfTimeScale;
    if (time < _nextFrameTime || frames.empty())
        return;
    AdvanceFrame();
    _internalFrame++;
    _internalFrameCount++;
    _nextFrameTime += _frameTimeStep;
}

// Writes the plain field: through SetFrame the counter would go on twice.
void VnSpritePlayer::AdvanceFrame() {
    int from = useLoopRange ? loopRange.start : 0;
    int length = useLoopRange ? loopRange.Length() : int(frames.size());
    if (length < 1) {
        if (!std::exchange(_rangeReported, true))
            vn::traceError(object->Path() + " plays a range without a picture:", loopRange);
        return;
    }
    // With a range the count starts at 0: in 2 to 5 the first step has next 1 and shows picture 3.
    // Without one, _internalFrame is itself a picture index.
    int next = (useLoopRange ? _internalFrameCount : _internalFrame) + 1;
    switch (loopType) {
        case VnLoopType::Repeat:
            _frame = from + vn::repeat(next, length);
            break;
        case VnLoopType::PingPong:
            _frame = from + (length > 1 ? vn::pingPong(next, length - 1) : 0);
            break;
        case VnLoopType::OneShotToEnd:
            _frame = from + vn::clamp(next, 0, length - 1);
            break;
    }
    if (reverse)
        _frame = vn::wrapInt(2 * _startFrame - _frame, from, from + length);
    UpdateFrame();
}
