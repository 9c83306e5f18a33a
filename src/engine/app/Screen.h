#pragma once

#include "engine/math/Rect.h"
#include "engine/math/Vec.h"

// Facts about the screen and the machine, as the game asks for them. The program sets them; a test
// or an option may describe another device.
struct Screen {
    static Vec2 size;          // of the picture, in pixels
    static Rect safeArea;      // what no notch or rounded corner covers; pixels from lower left
    static float dotsPerInch;  // 288 everywhere unless somebody says otherwise
    static int targetFrameRate;
    static int drawInterval;  // only every so many frames one is drawn in the window

    static void SetSize(Vec2 pixels);  // the safe area becomes the whole of it
};
