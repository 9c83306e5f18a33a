#pragma once

#include <map>
#include <string>

#include "Text.h"

// The colours of the interface by name, each a top and a bottom one.
class Palettes {
public:
    void Read(const std::string& file);

    struct Pair {
        std::string top, bottom;
    };
    // A name, one colour, or two with a slash between them.
    Pair Get(const RecipeLine& line, const std::string& text) const;

private:
    std::map<std::string, Pair> palettes;
};
