#pragma once

#include <functional>
#include <vector>

#include "engine/scene/Component.h"

// Runs the hooks of components as their objects come alive, rest and go, and knows who wants to be
// called each step and frame. Only scene objects and the loop use it.
class SceneTransitions {
public:
    // One component, or a whole subtree, after something about its activity changed.
    static void Refresh(Component& component);
    static void Refresh(SceneObject& root);
    static void Refresh(const std::vector<SceneObject*>& roots);

    // For a component added to an object that is active already.
    static void CreateAdded(Component& component);

    static void RunDestroyed(Component& component);

    // First runs that are due; then every started component of each class, in class order.
    static void RunFirstRuns();
    static void RunSteps();
    static void RunFrames();
    static void RunLateFrames();

    static void OrderChanged();
    // Without any component left: classes will be called again in the order in which they turn up.
    static void Restart();

    // An error inside a hook ends that hook only.
    static void ReportError(const Component& component, const char* hook);

private:
    static void Refresh(const std::vector<Component*>& parts);
    static void TurnOn(Component& component);
    static void TurnOff(Component& component);
    static void Create(Component& component);
    static void RunList(LoopList ComponentType::* list, int Component::* index,
                        void (Component::*hook)(), const char* name,
                        std::vector<ComponentType*>& types);
};
