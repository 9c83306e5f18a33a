/*
 * Keeps one shared set of screen values; SetSize discards any narrower safe area set before.
 */
#include "engine/app/Screen.h"

Vec2 Screen::size{1280, 720};
Rect Screen::safeArea{0, 0, 1280, 720};
float Screen::dotsPerInch = 288;
int Screen::targetFrameRate = 60;
int Screen::drawInterval = 1;

void Screen::SetSize(Vec2 pixels) {
    size = pixels;
    safeArea = {0, 0, pixels.x, pixels.y};
}
