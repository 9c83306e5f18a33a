/*
 * Turns components on and off as the activity of their objects changes, and calls their hooks for
 * steps and frames. A refresh compares a component's flags with what its object now allows.
 * Turning on enters it in the lists of its class and queues its first run; turning off takes it
 * out again. RunFirstRuns sets `started`, without which the lists pass a component over, so it has
 * to run before steps and frames can reach new components. Hooks may lead back into this code,
 * which is why flags change before the hook they belong to is called.
 */
#include "engine/scene/SceneTransitions.h"

#include <algorithm>
#include <exception>

#include "engine/base/Log.h"
#include "engine/loop/Routine.h"
#include "engine/loop/Tween.h"
#include "engine/scene/SceneObject.h"

namespace {
// Classes that ever had a working component with the hook, in the order in which they are called.
struct CalledTypes {
    std::vector<ComponentType*> steps, frames, lateFrames;
};
CalledTypes called;
// Components turned on before their first run. One turned off and on again meanwhile stands here
// twice; `started` lets the second entry pass.
std::vector<Ref<Component>> dueFirstRuns;

// Lists of components for one transition each; transitions nest, so there are several.
class Parts {
public:
    // Takes a used vector from the pool, so that its memory serves again. A nested transition
    // finds that one gone and takes another or starts empty.
    Parts() {
        if (!Spare().empty()) {
            items = std::move(Spare().back());
            Spare().pop_back();
        }
    }
    ~Parts() {
        items.clear();
        Spare().push_back(std::move(items));
    }
    std::vector<Component*> items;

private:
    static std::vector<std::vector<Component*>>& Spare() {
        static std::vector<std::vector<Component*>> spare;
        return spare;
    }
};

// Parents come before their children, so hooks run in that order too.
void Gather(SceneObject& object, std::vector<Component*>& parts) {
    for (Component* component : object.Components())
        parts.push_back(component);
    for (SceneObject* child : object.Children())
        Gather(*child, parts);
}

// The name decides between equal step orders, so the order doesn't depend on which class turned up
// first.
bool CallsEarlier(const ComponentType* a, const ComponentType* b) {
    return a->stepOrder != b->stepOrder ? a->stepOrder < b->stepOrder : a->Name() < b->Name();
}

void Enter(Component& component, LoopList& list, int& index, std::vector<ComponentType*>& types) {
    // A class with entries is already in `types`, so the search is needed only for an empty list.
    if (list.entries.empty() &&
        std::find(types.begin(), types.end(), &component.ClassType()) == types.end())
        types.push_back(&component.ClassType());
    index = int(list.entries.size());
    list.entries.push_back(&component);
}

void LeaveList(LoopList& list, int& index) {
    if (index < 0)
        return;
    // Only a hole is left, because moving entries would spoil the stored indices of others and a
    // loop that may be running over them. RunList closes the holes.
    list.entries[index] = nullptr;
    ++list.holes;
    index = -1;
}
}  // namespace

void SceneTransitions::ReportError(const Component& component, const char* hook) {
    std::string where = std::string(component.ClassType().Name()) + "." + hook + " of " +
                        (component.object ? component.object->Path() : "?") + ": ";
    try {
        // Throws the exception being handled once more to learn its type, so this may be called
        // only from within a catch block.
        throw;
    } catch (const std::exception& error) {
        Log::Write(LogLevel::exception, where + error.what());
    } catch (...) {
        Log::Write(LogLevel::exception, where + "unknown error");
    }
}

// While `waking` is set, a refresh from inside OnCreated can't turn the component on. Turning on
// is left to a later Refresh.
void SceneTransitions::CreateAdded(Component& component) {
    Create(component);
    component.waking = false;
}

void SceneTransitions::Create(Component& component) {
    component.created = component.waking = true;
    try {
        component.OnCreated();
    } catch (...) {
        ReportError(component, "OnCreated");
    }
}

void SceneTransitions::TurnOn(Component& component) {
    // The flag and the list entries come before OnEnabled, so a hook that disables its own
    // component goes through a complete TurnOff.
    component.working = true;
    ComponentType& type = component.ClassType();
    if (type.hasStep)
        Enter(component, type.steps, component.stepIndex, called.steps);
    if (type.hasFrame)
        Enter(component, type.frames, component.frameIndex, called.frames);
    if (type.hasLateFrame)
        Enter(component, type.lateFrames, component.lateIndex, called.lateFrames);
    if (!component.started)
        dueFirstRuns.push_back(&component);
    try {
        component.OnEnabled();
    } catch (...) {
        ReportError(component, "OnEnabled");
    }
}

void SceneTransitions::TurnOff(Component& component) {
    component.working = false;
    ComponentType& type = component.ClassType();
    LeaveList(type.steps, component.stepIndex);
    LeaveList(type.frames, component.frameIndex);
    LeaveList(type.lateFrames, component.lateIndex);
    try {
        component.OnDisabled();
    } catch (...) {
        ReportError(component, "OnDisabled");
    }
}

void SceneTransitions::RunDestroyed(Component& component) {
    if (!component.created)
        return;
    // Cleared first, so OnDestroyed runs once even if the hook leads back here. A component that
    // never had OnCreated gets no OnDestroyed either.
    component.created = false;
    try {
        component.OnDestroyed();
    } catch (...) {
        ReportError(component, "OnDestroyed");
    }
}

void SceneTransitions::Refresh(Component& component) {
    bool shouldWork = component.IsActiveAndEnabled();
    if (component.working && !shouldWork)
        TurnOff(component);
    else if (!component.working && shouldWork && component.created && !component.waking)
        TurnOn(component);
}

void SceneTransitions::Refresh(SceneObject& root) {
    Parts parts;
    Gather(root, parts.items);
    Refresh(parts.items);
    Tweens::StopInactive();
    if (!root.ActiveInHierarchy())
        Routines::StopInactive();
}

void SceneTransitions::Refresh(const std::vector<SceneObject*>& roots) {
    Parts parts;
    for (SceneObject* root : roots)
        Gather(*root, parts.items);
    Refresh(parts.items);
}

// Works in passes over the whole set: all that must rest are turned off, then missing ones are
// created, then the rest are turned on. So OnEnabled of one part can count on OnCreated of the
// others having run. Conditions are tested again in each pass, since hooks may have changed them.
void SceneTransitions::Refresh(const std::vector<Component*>& parts) {
    for (Component* part : parts)
        if (part->working && !part->IsDestroyed() && !part->IsActiveAndEnabled())
            TurnOff(*part);
    // Asks for an active object but not for `enabled`: a disabled component still gets OnCreated,
    // and OnEnabled once it is enabled.
    for (Component* part : parts)
        if (!part->created && !part->IsDestroyed() && part->object->ActiveInHierarchy())
            Create(*part);
    for (Component* part : parts)
        part->waking = false;
    for (Component* part : parts)
        if (!part->working && part->created && !part->IsDestroyed() && part->IsActiveAndEnabled())
            TurnOn(*part);
}

void SceneTransitions::RunFirstRuns() {
    // A first run may make objects whose own first run is due at once as well.
    for (size_t i = 0; i < dueFirstRuns.size(); ++i) {
        Component* component = dueFirstRuns[i];
        // One that was turned off meanwhile is dropped here; the next TurnOn queues it again, as
        // `started` is still false.
        if (!component || component->started || !component->working)
            continue;
        component->started = true;
        try {
            component->OnFirstRun();
        } catch (...) {
            ReportError(*component, "OnFirstRun");
        }
    }
    dueFirstRuns.clear();
}

void SceneTransitions::RunList(LoopList ComponentType::* member, int Component::* index,
                               void (Component::*hook)(), const char* name,
                               std::vector<ComponentType*>& types) {
    for (size_t t = 0; t < types.size(); ++t) {
        LoopList& list = types[t]->*member;
        // A hook that starts the same run again doesn't call this class a second time.
        if (list.running)
            continue;
        list.running = true;
        // The count is taken beforehand, so components entered by a hook wait for the next run.
        for (size_t i = 0, count = list.entries.size(); i < count; ++i) {
            Component* component = list.entries[i];
            if (!component || !component->started)
                continue;
            try {
                (component->*hook)();
            } catch (...) {
                ReportError(*component, name);
            }
        }
        list.running = false;
        // Closes the holes in place and tells the moved components their new index: A, hole, C
        // becomes A, C, and C goes from 2 to 1.
        if (list.holes > 0) {
            size_t kept = 0;
            for (Component* component : list.entries)
                if (component) {
                    component->*index = int(kept);
                    list.entries[kept++] = component;
                }
            list.entries.resize(kept);
            list.holes = 0;
        }
    }
}

void SceneTransitions::RunSteps() {
    // New classes are appended at the end, so sorting is needed only after one has turned up or an
    // order has changed.
    if (!std::is_sorted(called.steps.begin(), called.steps.end(), CallsEarlier))
        std::sort(called.steps.begin(), called.steps.end(), CallsEarlier);
    RunList(&ComponentType::steps, &Component::stepIndex, &Component::OnStep, "OnStep",
            called.steps);
}

void SceneTransitions::RunFrames() {
    if (!std::is_sorted(called.frames.begin(), called.frames.end(), CallsEarlier))
        std::sort(called.frames.begin(), called.frames.end(), CallsEarlier);
    RunList(&ComponentType::frames, &Component::frameIndex, &Component::OnFrame, "OnFrame",
            called.frames);
}

void SceneTransitions::RunLateFrames() {
    if (!std::is_sorted(called.lateFrames.begin(), called.lateFrames.end(), CallsEarlier))
        std::sort(called.lateFrames.begin(), called.lateFrames.end(), CallsEarlier);
    RunList(&ComponentType::lateFrames, &Component::lateIndex, &Component::OnLateFrame,
            "OnLateFrame", called.lateFrames);
}

// Indices stored in components aren't reset, so none may still be in a list.
void SceneTransitions::Restart() {
    for (ComponentType* type : called.steps)
        type->steps = {};
    for (ComponentType* type : called.frames)
        type->frames = {};
    for (ComponentType* type : called.lateFrames)
        type->lateFrames = {};
    called = {};
}

// Frames and late frames need nothing here, as their next run checks its own order.
void SceneTransitions::OrderChanged() {
    std::sort(called.steps.begin(), called.steps.end(), CallsEarlier);
}
