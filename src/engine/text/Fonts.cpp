/*
 * Decides which font family draws a character and opens font files when they are first needed.
 * FamilyOf tries the preferred family, then the common ones at the front of `families`, then
 * RareFamilyOf, which derives Noto names from the character's scripts; Face turns the resulting
 * index into an open font. Families are only ever appended, so an index stays valid, while
 * SetMainFamily exchanges what stands at index 0 and raises the version.
 */
#include "engine/text/Fonts.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <filesystem>

#include "engine/base/Log.h"
#include "engine/text/Unicode.h"
#include "engine/text/Utf.h"

namespace {
namespace fs = std::filesystem;

// So many entries at the front of `families` are tried for any character; those behind them were
// added by name.
constexpr int commonFamilies = 2;

// The usual places first, then everything below the folders where systems keep fonts.
std::string FindFile(const std::string& name) {
    // With an error code, a folder that is missing or can't be read ends its own search instead of
    // throwing.
    std::error_code error;
    for (const char* folder : {"/usr/share/fonts/opentype/noto/", "/usr/share/fonts/truetype/noto/",
                               "/usr/share/fonts/noto-cjk/", "/usr/share/fonts/noto/"})
        if (fs::exists(folder + name, error))
            return folder + name;

    std::vector<fs::path> roots{"/usr/share/fonts", "/usr/local/share/fonts"};
    if (const char* home = std::getenv("HOME"))
        roots.insert(roots.end(),
                     {fs::path(home) / ".local/share/fonts", fs::path(home) / ".fonts"});
    for (const fs::path& root : roots) {
        auto options = fs::directory_options::skip_permission_denied;
        for (fs::recursive_directory_iterator at(root, options, error), end; at != end;
             at.increment(error))
            if (at->path().filename() == name)
                return at->path();
    }
    return {};
}
}  // namespace

Fonts& Fonts::Shared() {
    static Fonts fonts;
    return fonts;
}

Fonts::Fonts() {
    families.resize(commonFamilies);
    families[0].name = "Noto Sans CJK KR";
    families[0].files[0] = "NotoSansCJK-Regular.ttc";
    families[0].files[1] = "NotoSansCJK-Bold.ttc";
    families[1].name = "Noto Sans Thai";
    families[1].files[0] = "NotoSansThai-Regular.ttf";
    families[1].files[1] = "NotoSansThai-Bold.ttf";
}

void Fonts::SetMainFamily(const std::string& name) {
    if (name == MainFamily())
        return;
    // Families used before are kept with their open faces, so switching back loads nothing again.
    // A new one takes over the file names of the current one, so it must live in the same
    // collection files.
    auto known = std::find_if(resting.begin(), resting.end(),
                              [&](const Family& family) { return family.name == name; });
    if (known == resting.end()) {
        known = resting.emplace(resting.end());
        known->name = name;
        std::copy_n(families[0].files, 2, known->files);
    }
    std::swap(*known, families[0]);
    ++version;
}

// Adds the family without looking whether its files exist. "Noto Sans CJK JP" becomes
// "NotoSansCJKJP", is cut to "NotoSansCJK" and gets "-Regular.ttc"; "Noto Serif Tibetan" gets
// "NotoSerifTibetan-Regular.ttf".
int Fonts::FamilyNamed(const std::string& name) {
    if (name.empty())
        return 0;
    auto known = std::ranges::find(families, name, &Family::name);
    if (known != families.end())
        return int(known - families.begin());
    std::string file = name;
    std::erase(file, ' ');
    bool collection = file.find("CJK") != file.npos;  // one file for all its regions
    if (collection)
        file.resize(file.find("CJK") + 3);
    Family& family = families.emplace_back();
    family.name = name;
    family.files[0] = file + (collection ? "-Regular.ttc" : "-Regular.ttf");
    family.files[1] = file + (collection ? "-Bold.ttc" : "-Bold.ttf");
    return int(families.size()) - 1;
}

// Asks the regular face only, also for text that will be bold.
bool Fonts::Has(int family, char32_t character) {
    const Font* font = Face(family, false);
    return font && font->Has(character);
}

// Players write their names and messages in any script.
int Fonts::RareFamilyOf(char32_t character) {
    std::vector<std::string> names;
    for (const std::string& script : Unicode::ScriptsOf(character))
        if (script != "Latin" && script != "Greek" && script != "Cyrillic")
            names.push_back(script == "Tibetan" ? "Noto Serif Tibetan"
                            : script == "Nko"   ? "Noto Sans NKo"
                                                : "Noto Sans " + script);
    names.insert(names.end(),
                 {"Noto Sans", "Noto Sans Symbols", "Noto Sans Symbols2", "Noto Sans Math"});
    for (const std::string& name : names) {
        // The -1 stays when the regular file isn't found, so the disk is searched once per name,
        // and Has is not asked, which would make Face log an error.
        auto [known, isNew] = rare.try_emplace(name, -1);
        if (isNew) {
            int family = FamilyNamed(name);
            auto& [regular, bold] = families[size_t(family)].files;
            if (!FindFile(regular).empty())
                known->second = family;
            // Without a bold file the regular one serves for both.
            if (FindFile(bold).empty())
                bold = regular;
        }
        if (known->second >= 0 && Has(known->second, character))
            return known->second;
    }
    return -1;
}

int Fonts::FamilyOf(char32_t character, int preferred) {
    // Family 0 is left to the loop below, which asks it first anyway.
    if (preferred != 0 && Has(preferred, character))
        return preferred;
    for (int i = 0; i < commonFamilies; ++i)
        if (Has(i, character))
            return i;
    if (int family = RareFamilyOf(character); family >= 0)
        return family;
    // The insertion succeeds only the first time, which keeps the warning to one per character.
    if (missing.insert(character).second) {
        std::string sign;
        AppendUtf8(sign, character);
        char code[16];
        std::snprintf(code, sizeof code, "U+%04X", unsigned(character));
        Log::Warning("No font has the character " + sign + " (" + code + "); an empty box shows");
    }
    return 0;
}

const Font* Fonts::Face(int index, bool bold) {
    Family& family = families[size_t(index)];
    if (!family.opened[bold]) {
        // Set before the attempt, so a font that fails to open is neither searched for nor
        // reported again. `bold` serves as the index: 0 is regular, 1 is bold.
        family.opened[bold] = true;
        family.faces[bold] = Font::Open(FindFile(family.files[bold]), family.name);
        if (!family.faces[bold])
            Log::Error("The font \"" + family.name + "\" (" + family.files[bold] +
                       ") isn't installed; its texts stay empty");
    }
    return family.faces[bold].get();
}
