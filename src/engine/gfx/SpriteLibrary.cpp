/*
 * Gathers sprites from baked indexes and loose PNG files and finds them by path or by bare name.
 * Load and AddPictures put pages into one deque and hand each sprite to Add, where the first
 * sprite of a path wins, so the order of loading decides which picture shows. Pages and sprites
 * sit in deques that grow only at the end, which keeps valid both the pointers handed out and the
 * string views used as map keys. Get falls back to placeholders, kept apart from the real sprites.
 */
#include "engine/gfx/SpriteLibrary.h"

#include <malloc.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/base/Log.h"
#include "engine/res/Resources.h"

SpriteLibrary& SpriteLibrary::Shared() {
    static SpriteLibrary library = [] {
        SpriteLibrary all;
        // Pictures that were made for a place come before the drawn ones of the same path.
        if (auto index = Resources::File("portraitSheets/index.txt"))
            all.Load(index->parent_path().string());
        // An earlier root hides the same path in later roots and in the baked index below, because
        // Add keeps what came first.
        for (const std::filesystem::path& root : Resources::Roots())
            all.AddPictures((root / "pictures").string());
        auto index = Resources::File("sprites/index.txt");
        all.Load(index ? index->parent_path().string() : "sprites");
        return all;
    }();
    return library;
}

FieldType CustomFieldType<const Sprite*>::Make() {
    FieldType type;
    type.name = "sprite";
    type.parse = [](void* value, std::string_view text) {
        *static_cast<const Sprite**>(value) =
            text.empty() ? nullptr : SpriteLibrary::Shared().Get(text);
    };
    // The full path is written even when the text read was only a name. A placeholder's path is
    // the text it was asked for, so an unknown name survives loading and saving.
    type.write = [](const void* value) {
        const Sprite* sprite = *static_cast<const Sprite* const*>(value);
        return sprite ? sprite->path : "";
    };
    return type;
}

const Sprite* SpriteLibrary::Add(Sprite sprite) {
    if (auto found = byPath.find(sprite.path); found != byPath.end())
        return found->second;
    // Without a slash rfind gives npos, and npos + 1 is 0, so the whole path becomes the name.
    sprite.name = sprite.path.substr(sprite.path.rfind('/') + 1);
    const Sprite& added = sprites.emplace_back(std::move(sprite));
    // The keys must view the strings of the stored sprite, not those of the parameter, which ends
    // with this call.
    byPath.emplace(added.path, &added);
    byName.emplace(added.name, &added);
    return &added;
}

bool SpriteLibrary::Load(const std::string& folder) {
    std::ifstream in(folder + "/index.txt");
    if (!in) {
        Log::Error("no sprites in " + folder + "; every picture will be a named box");
        return false;
    }
    // Page numbers in an index count from 0 within its own folder: with 3 pages already loaded,
    // its page 0 is pages[3]. A page's line has to come before the sprites that use it.
    size_t firstPage = pages.size();
    std::string line, kind;
    while (std::getline(in, line)) {
        std::istringstream words(line);
        words >> kind;
        if (kind == "page") {
            SpritePage& page = pages.emplace_back();
            words >> page.width >> page.height >> page.file;
            page.file = folder + "/" + page.file;
            continue;
        }
        Sprite sprite;
        size_t page = 0;
        Rect& p = sprite.pixels;
        Edges &b = sprite.border, &o = sprite.overhang;
        words >> page >> p.x >> p.y >> p.width >> p.height >> sprite.pixelsPerUnit;
        words >> b.left >> b.bottom >> b.right >> b.top >> o.left >> o.bottom >> o.right >> o.top;
        // The path takes the rest of the line, so it may hold spaces.
        std::getline(words >> std::ws, sprite.path);
        if (!words || firstPage + page >= pages.size()) {
            Log::Error("sprite index of " + folder + " has a broken line: " + line);
            return false;
        }
        sprite.page = &pages[firstPage + page];
        Add(std::move(sprite));
    }
    return true;
}

void SpriteLibrary::AddPictures(const std::string& folder, const std::string& prefix) {
    std::error_code none;
    std::vector<std::filesystem::path> files;
    for (auto& entry : std::filesystem::recursive_directory_iterator(folder, none))
        if (entry.path().extension() == ".png")
            files.push_back(entry.path());
    // Directory order is unspecified; sorting fixes it, and with it which of two equal names
    // counts.
    std::sort(files.begin(), files.end());
    for (auto& file : files) {
        Sprite sprite;
        sprite.path =
            prefix + std::filesystem::relative(file, folder).replace_extension().generic_string();
        if (byPath.contains(sprite.path))
            continue;
        // Width and height stand at a fixed place near the start of every PNG.
        unsigned char head[24] = {};
        std::ifstream(file, std::ios::binary).read(reinterpret_cast<char*>(head), sizeof head);
        auto number = [&](int at) {
            // The highest byte comes first: 0, 0, 2, 128 gives 2 * 256 + 128 = 640.
            return head[at] << 24 | head[at + 1] << 16 | head[at + 2] << 8 | head[at + 3];
        };
        SpritePage& page = pages.emplace_back();
        page.file = file.string();
        page.width = number(16);
        page.height = number(20);

        sprite.page = &page;
        sprite.pixels = {0, 0, float(page.width), float(page.height)};
        Add(std::move(sprite));
    }
}

void SpriteLibrary::UnloadUnused() const {
    for (const SpritePage& page : pages)
        page.UnloadIfUnused();
    malloc_trim(0);
}

const Sprite* SpriteLibrary::Find(std::string_view pathOrName) const {
    if (auto found = byPath.find(pathOrName); found != byPath.end())
        return found->second;
    if (auto found = byName.find(pathOrName); found != byName.end())
        return found->second;
    return nullptr;
}

const Sprite* SpriteLibrary::Get(std::string_view pathOrName) {
    if (const Sprite* sprite = Find(pathOrName))
        return sprite;
    if (auto found = byMissing.find(pathOrName); found != byMissing.end())
        return found->second;
    Log::Warning("no sprite \"" + std::string(pathOrName) + "\"; a box with its name is drawn");
    Sprite& sprite = missing.emplace_back();
    sprite.path = pathOrName;
    sprite.name = sprite.path.substr(sprite.path.rfind('/') + 1);
    sprite.pixels = {0, 0, 128, 128};
    // The key views the placeholder's own path, since the caller's text may not outlive the call.
    // Finding it here next time is what keeps the warning to one.
    byMissing.emplace(sprite.path, &sprite);
    return &sprite;
}

std::vector<const Sprite*> SpriteLibrary::FindAll(std::string_view folder) const {
    while (folder.ends_with('/'))
        folder.remove_suffix(1);
    std::vector<const Sprite*> found;
    // The slash after the folder must match too, so "UI/Icon" does not take in "UI/Icons/a". The
    // size is compared first to keep the index inside the path.
    for (const Sprite& sprite : sprites)
        if (sprite.path.size() > folder.size() && sprite.path[folder.size()] == '/' &&
            sprite.path.starts_with(folder))
            found.push_back(&sprite);
    return found;
}
