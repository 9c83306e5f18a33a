#pragma once

#include <deque>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/gfx/Sprite.h"

// Every picture of the interface by its path ("UI/UI_Icon/ui_icon_gold") or by its name alone.
// Sprites stay where they are for the whole run, so widgets may keep pointers to them.
class SpriteLibrary {
public:
    // The game's own, read when first asked for.
    static SpriteLibrary& Shared();

    // Reads the index of a folder of baked pages; false and an error in the log when there is none.
    bool Load(const std::string& folder);

    // Takes in every PNG below a folder as a page of its own: "FOLDER/a/b.png" becomes PREFIX +
    // "a/b".
    void AddPictures(const std::string& folder, const std::string& prefix = "");

    // None when nothing has that path or name. Of several sprites with one name the first counts.
    const Sprite* Find(std::string_view pathOrName) const;

    // Never none: what does not exist becomes a sprite without a page, and is reported once.
    const Sprite* Get(std::string_view pathOrName);

    // All sprites below a folder or of an atlas, in the order of the recipes.
    std::vector<const Sprite*> FindAll(std::string_view folder) const;

    // Frees the pages that nobody holds, and hands the memory back to the system.
    void UnloadUnused() const;

    const std::deque<SpritePage>& Pages() const { return pages; }
    size_t Count() const { return sprites.size(); }

private:
    const Sprite* Add(Sprite sprite);

    std::deque<SpritePage> pages;
    std::deque<Sprite> sprites, missing;
    std::unordered_map<std::string_view, const Sprite*> byPath, byName, byMissing;
};
