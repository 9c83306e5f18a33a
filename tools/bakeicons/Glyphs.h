#pragma once

#include <string>
#include <unordered_map>

#include "Text.h"

// Outlines by name, each a path in a square of 512: those of the icon set and a few of our own.
class Glyphs {
public:
    Glyphs(const std::string& iconSet, const std::string& own);
    const std::string& Get(const RecipeLine& line, const std::string& name) const;

private:
    std::unordered_map<std::string, std::string> paths;
};
