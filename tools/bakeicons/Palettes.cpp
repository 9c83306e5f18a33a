/*
 * Fills a map from name to colour pair out of a recipe file and looks pairs up for recipe lines;
 * text that begins with # skips the map and is split at its slash.
 */
#include "Palettes.h"

void Palettes::Read(const std::string& file) {
    for (const RecipeLine& line : ReadRecipe(file)) {
        std::vector<std::string> words = Words(line.text);
        if (words.size() != 2 && words.size() != 3)
            Fail(line, "a palette is a name, a top colour and a bottom colour");
        // With two words, words.back() is words[1] again, so one colour serves as top and bottom.
        palettes[words[0]] = {words[1], words.back()};
    }
}

Palettes::Pair Palettes::Get(const RecipeLine& line, const std::string& text) const {
    if (text.starts_with('#')) {
        size_t slash = text.find('/');
        if (slash == std::string::npos)
            return {text, text};
        return {text.substr(0, slash), text.substr(slash + 1)};
    }
    auto found = palettes.find(text);
    if (found == palettes.end())
        Fail(line, "no palette is called \"" + text + "\"");
    return found->second;
}
