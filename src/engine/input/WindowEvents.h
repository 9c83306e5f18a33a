#pragma once

class Renderer;

// Hands what the window system reports over to Input and AppEvents.
class WindowEvents {
public:
    static void Pump(Renderer& renderer);
};
