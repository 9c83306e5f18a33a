#pragma once

#include "engine/anim/Animator.h"

namespace VnAnimatorExtension {

inline bool HasParameter(const Animator* animator, std::string_view paramName) {
    return animator->HasParameter(paramName);
}
inline void ExtStop(Animator* animator) { animator->enabled = false; }
// Works again, from the beginning of the state it is in.
inline void ExtRebind(Animator* animator) {
    animator->enabled = true;
    animator->Play(std::string(animator->State()));
}
inline void ExtSetTime(Animator* animator, float time) {
    animator->PlayAtSecond(std::string(animator->State()), time);
}

}  // namespace VnAnimatorExtension
