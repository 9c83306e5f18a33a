#pragma once

#include <string>
#include <vector>

#include "Picture.h"

// Turns drawings into pixels on a few threads and lays them out on pages. What was drawn before
// is taken from the cache; only what changed is drawn.
class Sheets {
public:
    Sheets(std::string folder, int threads) : folder(std::move(folder)), threads(threads) {}

    // False when a drawing cannot be read; the error names it.
    bool Bake(std::vector<Picture>& pictures);

    struct Size {
        int width, height;
    };
    std::vector<Size> pages;
    int drawn = 0;

private:
    bool Render(const Picture& picture, const std::string& file) const;
    void Pack(std::vector<Picture*>& pictures);
    bool WritePages(const std::vector<Picture*>& pictures) const;

    std::string folder;
    int threads;
};
