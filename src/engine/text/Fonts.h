#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/text/Font.h"

// The families that draw the game's texts, in order: a letter comes from the first one that has
// it, or else from the Noto family of its script. Files are found when a letter needs them.
class Fonts {
public:
    static Fonts& Shared();

    // "Noto Sans CJK KR" or "Noto Sans CJK JP": the same signs in the shape that the language's
    // readers know. Texts are laid out anew.
    void SetMainFamily(const std::string& family);
    const std::string& MainFamily() const { return families.front().name; }

    // Grows whenever texts have to be laid out anew.
    int Version() const { return version; }

    // Which family draws the character; the first one, whose empty box shows, when none does. Such
    // a character is reported once.
    int FamilyOf(char32_t character, int preferred = 0);
    // An installed Noto family, for a text that wants its own; the empty name is the main family.
    int FamilyNamed(const std::string& name);
    const Font* Face(int family, bool bold);  // nothing when the fonts aren't installed

    // All characters so far that no font could draw.
    const std::set<char32_t>& Missing() const { return missing; }

private:
    Fonts();
    bool Has(int family, char32_t character);
    int RareFamilyOf(char32_t character);  // -1: none

    struct Family {
        std::string name;
        std::string files[2];  // regular and bold
        std::unique_ptr<Font> faces[2];
        bool opened[2] = {false, false};
    };
    std::vector<Family> families;  // first those that stand in for each other, then the named ones
    std::vector<Family> resting;   // main families that were in use before
    std::map<std::string, int> rare;  // by name; -1 for those that are not installed
    std::set<char32_t> missing;
    int version = 1;
};
