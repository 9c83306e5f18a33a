#pragma once

#include <string>

class Renderer;

// Hands what the window system reports over to Input and AppEvents.
class WindowEvents {
public:
    // Gives the window its smallest size and, from a picture among the resources, its icon.
    static void Dress(const std::string& icon);
    // In a box of the window system, for when the game can't draw its own any more.
    static void ShowLastWords(const std::string& text);
    static void Pump(Renderer& renderer);
    static bool IsHidden();  // minimised, so that nobody sees what is drawn
};
