#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/app/PlayerSight.h"
#include "engine/loop/Routine.h"
#include "engine/scene/SceneObject.h"

class Button;

// How the scripted player works the screens: only buttons that show and are switched on, at a
// person's pace. A button that should be there and isn't is a logged error.
namespace Hands {
constexpr double glance = 0.4, held = 0.1;  // seconds after a press

RoutineWait Wait(double seconds);
bool Sees(const std::string& path);
Routine Press(Ref<Button> button, double pause = glance);
Routine Press(std::string path, double pause = glance);
// With a pointer, for what is no plain button.
Routine Touch(std::string path, Vec2 pull = {});
void Type(const std::string& text);

// The back key, until so many frames are left open.
Routine BackTo(int frames);
// Presses, says yes to the question that may follow, and closes what shows the result.
Routine Take(Ref<Button> button);
Routine Take(std::string path);
// From the battle through a door of the main row, the side or the menu.
Routine Enter(std::string door);
// Opens every tab below `place`, also those within tabs, and has `visit` look at each.
Routine ForEachTab(Ref<SceneObject> place, std::function<Routine()> visit);

SceneObject& TopFrame();

template <class T>
std::vector<Ref<T>> AllShown(const SceneObject& place = TopFrame()) {
    std::vector<Ref<T>> shown;
    for (T* part : place.GetComponentsInChildren<T>())
        if (PlayerSight::Shown(*part->object))
            shown.emplace_back(part);
    return shown;
}

template <class T>
T& Shown() {
    auto shown = AllShown<T>();
    if (shown.empty())
        throw std::runtime_error(TopFrame().Path() + " shows no " + typeid(T).name());
    return *shown.front();
}
}  // namespace Hands
