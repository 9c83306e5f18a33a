/*
 * Reads the outlines of glyphs into one map and finds them by name. Our own are read first, and
 * since emplace leaves a name alone that is already there, they win over those of the icon set. An
 * unknown name is reported with the recipe line that asked for it.
 */
#include "Glyphs.h"

#include <boost/json.hpp>
#include <fstream>
#include <sstream>

Glyphs::Glyphs(const std::string& iconSet, const std::string& own) {
    for (const RecipeLine& line : ReadRecipe(own)) {
        size_t space = line.text.find(' ');
        if (space == std::string::npos)
            Fail(line, "a glyph is a name and a path");
        paths.emplace(line.text.substr(0, space), Trim(line.text.substr(space)));
    }
    std::ifstream in(iconSet, std::ios::binary);
    if (!in)
        Fail({.text = "the icon set is installed by tools/setup", .file = iconSet},
             "cannot be read");
    std::stringstream text;
    text << in.rdbuf();
    boost::json::monotonic_resource memory;  // thousands of small values, all let go at once
    boost::json::value set = boost::json::parse(text.view(), &memory);
    for (auto& [name, icon] : set.at("icons").as_object()) {
        std::string_view body = icon.at("body").as_string();
        // The space in front keeps the end of another attribute, such as id, from matching.
        size_t from = body.find(" d=\"") + 4;
        paths.emplace(name, body.substr(from, body.find('"', from) - from));
    }
}

const std::string& Glyphs::Get(const RecipeLine& line, const std::string& name) const {
    auto found = paths.find(name);
    if (found == paths.end())
        Fail(line, "the icon set has no glyph \"" + name + "\"");
    return found->second;
}
