/*
 * Narrows a trail in two stages that start over at each enabling: a wait at the base width, then a
 * shrinking to nothing. Both run on game time.
 */
#include "presentation/parts/TrailController.h"

REGISTER_COMPONENT(TrailHelper)

REGISTER_COMPONENT(TrailController)

void TrailController::OnCreated() {
    _trailRenderer = GetComponent<Trail>();
    // Kept because SetWidth overwrites the trail's own width; scaling from this value keeps the
    // factors from piling up.
    _width = _trailRenderer->width;
}

void TrailController::SetWidth(float factor) { _trailRenderer->width = _width * factor; }

void TrailController::OnEnabled() {
    _trailRenderer->Clear();
    SetWidth(baseWidth);
    _remainStartWidthReduceTime = startWidthReduceTime;
    // The end time counts from the enabling, not from the end of the wait: with 1 and 3 the second
    // stage lasts 2 seconds.
    _remainEndWidthReduceTime = endWidthReduceTime - startWidthReduceTime;
}

void TrailController::OnFrame() {
    if (_remainStartWidthReduceTime > 0) {
        _remainStartWidthReduceTime -= Clock::GameDelta();
    } else if (_remainEndWidthReduceTime > 0) {
        _remainEndWidthReduceTime -= Clock::GameDelta();
        SetWidth(std::max(0.0f, _remainEndWidthReduceTime / endWidthReduceTime));
    }
}
