#pragma once

#include <stdexcept>
#include <vector>

#include "engine/scene/SceneObject.h"

// Finds and adds the entries of a list on a screen: the rows or cells below one parent.
namespace ListEntries {

// The entry at a place of a list whose first child is the pattern. Where the list ends before it, a
// copy is added and handed to `onNew`.
template <class Entry, class OnNew>
Entry& At(SceneObject& list, int index, OnNew&& onNew) {
    while (list.ChildCount() <= index)
        onNew(*Instantiate(*list.Child(0), &list).GetComponent<Entry>());
    return *list.Child(index)->GetComponent<Entry>();
}

template <class Entry>
Entry& At(SceneObject& list, int index) {
    return At<Entry>(list, index, [](Entry&) {});
}

// All entries below the list, also the hidden ones.
template <class Entry>
std::vector<Ref<Entry>> Of(const SceneObject& list) {
    std::vector<Entry*> found = list.GetComponentsInChildren<Entry>(true);
    return {found.begin(), found.end()};
}

// The first `rows` entries of a list that is laid out by hand; the others are hidden.
template <class Entry>
std::vector<Ref<Entry>> For(const SceneObject& list, size_t rows) {
    std::vector<Ref<Entry>> entries = Of<Entry>(list);
    if (entries.size() < rows)
        throw std::out_of_range(list.Path() + " has fewer entries than its table has rows");
    for (; entries.size() > rows; entries.pop_back())
        entries.back()->object->SetActive(false);
    return entries;
}

}  // namespace ListEntries
