#pragma once

#include <concepts>
#include <functional>

#include "core/async/DelayCall.h"
#include "core/present/TweenVnExtension.h"

// A call that comes later as a tween, which can be ended, completed or paused like any other. That
// of a component goes on while its object is inactive; that of an object pauses with it. Both end
// with their owner. Up to three values are kept and given to the callback.
template <class Owner, class F, class... Values>
    requires(sizeof...(Values) <= 3 && std::invocable<F, Values&...>)
Tween DelayCallTween(Owner* _this, float time, ClockKind clock, F callback, Values... values) {
    Tween tween = Tween::Call(time, clock, vn::Bind(std::move(callback), std::move(values)...));
    if constexpr (std::is_base_of_v<SceneObject, Owner>)
        TweenVnExtension::SetLifeCycleTo(tween, _this);
    return tween.SetTarget(_this);
}

template <class Owner, class F, class... Values>
Tween DODelayCall(Owner* _this, float time, F callback, Values... values) {
    return DelayCallTween(_this, time, ClockKind::game, callback, values...);
}
template <class Owner, class F, class... Values>
Tween DODelayCallIgnoreTimescale(Owner* _this, float time, F callback, Values... values) {
    return DelayCallTween(_this, time, ClockKind::real, callback, values...);
}
