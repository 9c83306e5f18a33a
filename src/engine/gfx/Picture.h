#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/math/Color.h"

// A picture in memory: red, green, blue and alpha a pixel, not premultiplied. The first row is the
// lowest one: y grows upwards in pictures and textures as it does on the screen.
struct Picture {
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;

    Picture() = default;
    Picture(int width, int height)
        : width(width), height(height), pixels(size_t(width) * height * 4) {}

    bool Empty() const { return pixels.empty(); }
    uint8_t* At(int x, int y) { return &pixels[(size_t(y) * width + x) * 4]; }
    const uint8_t* At(int x, int y) const { return &pixels[(size_t(y) * width + x) * 4]; }

    // Half as wide and high, four pixels averaged into one.
    Picture Halved() const;

    // An empty image when the file is missing or no PNG; the log names it.
    static Picture LoadPng(const std::string& file);

    // False when the file can't be written; the log names it.
    bool SavePng(const std::string& file, bool withAlpha = false) const;
};
