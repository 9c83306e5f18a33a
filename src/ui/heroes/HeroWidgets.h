#pragma once

#include <initializer_list>
#include <string>

#include "engine/scene/SceneObject.h"

// What the screens of heroes and research do to their widgets again and again.
namespace HeroWidgets {

// Lets every entry look after its red dot, and answers whether any shows.
template <class Entry>
bool RefreshDots(const std::vector<Ref<Entry>>& entries) {
    bool any = false;
    for (Entry* entry : entries) {
        entry->RefreshNotice();
        any = any || (entry->iconNotice && entry->iconNotice->ActiveSelf());
    }
    return any;
}

// A dot with nothing on it gets the scene's effect for dots, if there is one.
void ShowDot(SceneObject& dot, bool shown);

// Plays an effect object from its beginning; without one nothing happens.
void Restart(SceneObject* effect);

// A white flash of all that lies on it; `Pop` also lets it jump.
void Flash(SceneObject* widget);
void Pop(SceneObject* widget, float delay = 0);

// Something was bought: its picture jumps, what belongs to it flashes and its effect starts.
void ShowPurchase(SceneObject* picture, std::initializer_list<SceneObject*> flashing,
                  SceneObject* effect);

// Lays "MAX" over a key that sells nothing any more, in place of its price.
void ShowMax(const Component& key, bool shown);

// "Lv.7", or "Lv.Max".
std::string LevelText(int level, bool isMax);

}  // namespace HeroWidgets
