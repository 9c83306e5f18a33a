#pragma once

#include "engine/ui/LayoutGroup.h"

// Keeps layout groups and size fitters up to date. Once a frame it looks for what has changed and
// arranges only that; code that reads places in the same frame asks for it at once.
class Layout {
public:
    static void Rebuild(RectTransform& root);  // this rectangle and all below it
    static void RebuildAll();                  // whatever has changed on any canvas

    // What an object asks for: its group's, its graphic's, or what its layout element says.
    static LayoutWish Wish(RectTransform& rect, int axis);

    static bool IsLaidOut(const SceneObject& child);
};

// Mixes the fields of a layout into one number that tells any change.
class SettingsHash {
public:
    template <class... Values>
    explicit SettingsHash(const Values&... values) {
        (Add(&values, sizeof values), ...);
    }
    uint64_t value = 14695981039346656037u;

private:
    void Add(const void* data, size_t size) {
        for (size_t i = 0; i < size; ++i)
            value = (value ^ static_cast<const unsigned char*>(data)[i]) * 1099511628211u;
    }
};
