#pragma once

#include <initializer_list>
#include <stdexcept>
#include <string>

#include "engine/scene/SceneObject.h"

// What the screens of heroes and research do to their widgets again and again.
namespace HeroWidgets {

// The entry at a place of a list whose first child is the pattern. Where the list ends before it, a
// copy is added and handed to `onNew`.
template <class Entry, class OnNew>
Entry& EntryAt(SceneObject& list, int index, OnNew&& onNew) {
    while (list.ChildCount() <= index)
        onNew(*Instantiate(*list.Child(0), &list).GetComponent<Entry>());
    return *list.Child(index)->GetComponent<Entry>();
}

// Also those that are hidden.
template <class Entry>
std::vector<Ref<Entry>> EntriesOf(const SceneObject& list) {
    std::vector<Entry*> found = list.GetComponentsInChildren<Entry>(true);
    return {found.begin(), found.end()};
}

// Of a list that is laid out by hand, as many as there are rows; the others are hidden.
template <class Entry>
std::vector<Ref<Entry>> EntriesFor(const SceneObject& list, size_t rows) {
    std::vector<Ref<Entry>> entries = EntriesOf<Entry>(list);
    if (entries.size() < rows)
        throw std::out_of_range(list.Path() + " has fewer entries than its table has rows");
    for (; entries.size() > rows; entries.pop_back())
        entries.back()->object->SetActive(false);
    return entries;
}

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

// "Lv.7", or "Lv.Max".
std::string LevelText(int level, bool isMax);

}  // namespace HeroWidgets
