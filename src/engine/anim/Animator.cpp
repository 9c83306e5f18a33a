/*
 * Runs a state machine over the clips of an object and its children. The table of states, ways and
 * parameters is fetched on first use; callers set parameters, and each frame the first open way
 * moves to another state. Then the time advances, the end of a clip is reported and the pose is
 * shown on the targets. EnterState is the one place where the state changes. Its events run
 * callers' code in the middle of the work, so the state may be another one afterwards.
 */
#include "engine/anim/Animator.h"

#include <cmath>

REGISTER_COMPONENT(Animator)

bool Animator::Prepare() const {
    // Parameters may be set before the object is enabled, so whoever comes first prepares. The
    // flag is set even if there is no table: the lookup is not repeated, and a controller changed
    // later goes unnoticed.
    if (!prepared) {
        prepared = true;
        table = AnimatorTable::Get(controller);
        values.assign(table ? table->parameters.size() : 0, 0);
    }
    return table != nullptr;
}

void Animator::Set(std::string_view name, float value) {
    if (int index = Prepare() ? table->FindParameter(name) : -1; index >= 0)
        values[index] = value;
}

float Animator::Get(std::string_view name) const {
    int index = Prepare() ? table->FindParameter(name) : -1;
    return index >= 0 ? values[index] : 0;
}

bool Animator::HasParameter(std::string_view name) const {
    return Prepare() && table->FindParameter(name) >= 0;
}

const std::vector<AnimatorTable::Parameter>& Animator::Parameters() const {
    static const std::vector<AnimatorTable::Parameter> none;
    return Prepare() ? table->parameters : none;
}

bool Animator::HasState(std::string_view name) const {
    return Prepare() && table->FindState(name) >= 0;
}

void Animator::Play(std::string_view name, float at, float blendSeconds) {
    if (int index = Prepare() ? table->FindState(name) : -1; index >= 0)
        EnterState(index, at, blendSeconds);
}

void Animator::PlayAtSecond(std::string_view name, float seconds) {
    if (!HasState(name))
        return;
    // Play starts the clip at 0 and the time is set afterwards, because Play takes a share of the
    // clip's length and not seconds.
    Play(name);
    time = seconds;
    Show();
}

const std::string& Animator::State() const {
    static const std::string none;
    return state >= 0 ? table->states[state].name : none;
}

float Animator::NormalizedTime() const {
    const ClipTarget* target = FirstTarget();
    if (state < 0 || !target)
        return 0;
    float seconds = target->ClipSeconds(table->states[state].clip);
    // A clip without length counts as finished.
    return seconds > 0 ? time / seconds : 1;
}

void Animator::Rebind(float blendSeconds) {
    if (!Prepare())
        return;
    std::fill(values.begin(), values.end(), 0.0f);
    EnterState(0, 0, blendSeconds);
}

void Animator::OnEnabled() {
    // The targets must be collected before EnterState, which already shows the first pose on them.
    targets.clear();
    for (ClipTarget* clips : object->GetComponentsInChildren<ClipTarget>(true)) {
        Component* component = dynamic_cast<Component*>(clips);
        // A popup inside a popup has an animator of its own.
        if (component->object->GetComponentInParent<Animator>()->object == object)
            targets.push_back({component, clips});
    }
    if (Prepare())
        EnterState(0, 0, 0);
}

void Animator::OnDisabled() {
    // A trigger that nothing has used by now would fire when the object is shown again.
    for (size_t i = 0; i < values.size(); ++i)
        if (table->parameters[i].kind == AnimatorParameterKind::trigger)
            values[i] = 0;
}

const ClipTarget* Animator::FirstTarget() const {
    for (const Target& target : targets)
        if (target.component)
            return target.clips;
    return nullptr;
}

// `next` must be a valid index; it is not checked. `at` is a share of the clip's length, so 0.5 of
// a clip of 2 seconds starts at second 1.
void Animator::EnterState(int next, float at, float blendSeconds) {
    if (state >= 0)
        eventStateExit(*this, table->states[state].name);
    state = next;
    const std::string& clip = table->states[state].clip;
    const ClipTarget* target = FirstTarget();
    time = !target || at == 0 ? 0 : at * target->ClipSeconds(clip);
    blend = blendSeconds;
    endTold = false;
    // Time and blend are set by now, so a handler that plays another state here is not
    // overwritten, and Show takes whichever state is current.
    eventStateEnter(*this, table->states[state].name);
    Show();
}

bool Animator::Opens(const AnimatorTable::Way& way) const {
    using Test = AnimatorTable::Way::Test;
    // Switches and triggers are kept as floats too, with 0 for false.
    float value = values[way.parameter];
    switch (way.test) {
        case Test::isTrue:
            return value != 0;
        case Test::isFalse:
            return value == 0;
        case Test::above:
            return value > way.value;
        case Test::below:
            return value < way.value;
        default:
            return value == way.value;
    }
}

void Animator::Show() {
    const std::string& clip = table->states[state].clip;
    for (const Target& target : targets)
        if (target.component && target.clips->HasClip(clip))
            target.clips->ShowClip(clip, time, blend);
}

void Animator::OnFrame() {
    if (!table || state < 0)
        return;
    // The order of the ways is their priority. A negative `from` holds in all states.
    for (const auto& way : table->ways) {
        if ((way.from >= 0 && way.from != state) || !Opens(way))
            continue;
        bool trigger = table->parameters[way.parameter].kind == AnimatorParameterKind::trigger;
        // A switch that stays on would otherwise restart its own state every frame; a trigger may
        // restart it, as it is used up.
        if (!trigger && way.to == state)
            continue;
        // Used up before EnterState, so that a handler can set the trigger again for the next
        // frame.
        if (trigger)
            values[way.parameter] = 0;
        EnterState(way.to, 0, way.blend);
        break;
    }
    // Taken after the ways, so a state entered just now already advances by this frame.
    const AnimatorTable::State& now = table->states[state];
    time += Clock::Delta(clock) * speed * now.speed;
    const ClipTarget* target = FirstTarget();
    float seconds = target ? target->ClipSeconds(now.clip) : 0;
    // A loop reports no end. When its time is wound back, one full round is kept, so
    // NormalizedTime does not fall below 1: with 2 seconds, 2001 becomes 2 + 1.
    bool loops = target && target->ClipLoops(now.clip);
    // A float that counted for days would move it in steps.
    if (loops && time > 1000 * seconds)
        time = seconds + std::fmod(time, seconds);
    // Without a target the length is 0, so such a state ends in its first frame and still leads on
    // to the next.
    if (time >= seconds && !endTold && !loops) {
        endTold = true;
        int ended = state;
        eventClipEnd(*this, now.name);
        // The handler may have changed the state or hidden or destroyed the object; the following
        // state is entered only if it did none of that.
        if (state == ended && object && object->ActiveInHierarchy() && now.then >= 0)
            EnterState(now.then, 0, now.thenBlend);
    }
    if (!IsDestroyed())
        Show();
}
