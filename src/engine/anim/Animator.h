#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/anim/AnimatorTable.h"
#include "engine/loop/Clock.h"
#include "engine/scene/SceneObject.h"

// What an animator moves: a figure, or the clips of an interface object. It is looked for on the
// animator's own object and below.
class ClipTarget {
public:
    virtual ~ClipTarget() = default;
    virtual bool HasClip(std::string_view clip) const = 0;
    virtual float ClipSeconds(std::string_view clip) const = 0;
    virtual bool ClipLoops(std::string_view clip) const = 0;
    // The clip at this time; `blendSeconds` is how long the previous one may fade into it.
    virtual void ShowClip(std::string_view clip, float time, float blendSeconds) = 0;
};

// Walks through the states of its table as parameters change, and shows each state's clip. Asking
// for a parameter or state that the table lacks changes nothing.
class Animator : public Component {
    COMPONENT(Animator, Component, controller, clock, speed)
    REQUIRED(controller)

    std::string controller;
    ClockKind clock = ClockKind::game;
    float speed = 1;  // 0 freezes

    void SetBool(std::string_view name, bool value) { Set(name, value); }
    void SetInteger(std::string_view name, int value) { Set(name, float(value)); }
    void SetFloat(std::string_view name, float value) { Set(name, value); }
    void SetTrigger(std::string_view name) { Set(name, 1); }
    void ResetTrigger(std::string_view name) { Set(name, 0); }
    bool GetBool(std::string_view name) const { return Get(name) != 0; }
    int GetInteger(std::string_view name) const { return int(Get(name)); }
    float GetFloat(std::string_view name) const { return Get(name); }
    bool HasParameter(std::string_view name) const;
    const std::vector<AnimatorTable::Parameter>& Parameters() const;

    bool HasState(std::string_view name) const;
    // Jumps to a state; `at` is a share of its clip.
    void Play(std::string_view state, float at = 0, float blendSeconds = 0);
    void PlayAtSecond(std::string_view state, float seconds);
    const std::string& State() const;
    // How often the clip has run: 1 once it was played to its end.
    float NormalizedTime() const;
    // All parameters and the state as at the beginning.
    void Rebind(float blendSeconds = 0);

    Event<Animator&, const std::string&> eventStateEnter, eventStateExit;
    Event<Animator&, const std::string&> eventClipEnd;  // once for each playing, with the state

    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    bool Prepare() const;
    void Set(std::string_view name, float value);
    float Get(std::string_view name) const;
    void EnterState(int state, float at, float blendSeconds);
    bool Opens(const AnimatorTable::Way& way) const;
    void Show();

    mutable std::shared_ptr<const AnimatorTable> table;
    mutable std::vector<float> values;
    mutable bool prepared = false;

    // Parts that come and go below it may go before it does.
    struct Target {
        Ref<Component> component;
        ClipTarget* clips;
    };
    std::vector<Target> targets;
    const ClipTarget* FirstTarget() const;  // the one whose clips tell the time

    int state = -1;
    float time = 0, blend = 0;
    bool endTold = false;
};
