#pragma once

#include <gtest/gtest.h>

#include <string>

#include "engine/scene/SceneObject.h"
#include "engine/ui/PointerEvent.h"

// A screen of 1280 x 720 with whatever a test puts on it, and a player's hands.
class InterfaceGround : public testing::Test {
protected:
    InterfaceGround();
    ~InterfaceGround() override;

    // Objects on a canvas named "MasterCanvas", written as in a scene file.
    SceneObject& Show(const std::string& xml);
    SceneObject& At(const std::string& path);
    template <class T>
    T& Get(const std::string& path) {
        T* component = At(path).GetComponent<T>();
        EXPECT_TRUE(component) << path;
        return *component;
    }

    void Tap(const std::string& path);
    void TapAt(Vec2 pixel);
    void Hold(Vec2 pixel, bool down);
    void Press(int key);
    static void Run(double seconds);

    SceneObject* canvas = nullptr;
    int errorsBefore = 0;
};
