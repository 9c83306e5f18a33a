/*
 * Finds the game's assets, and reads and writes whole files. Roots looks for asset folders from
 * the program's own folder upwards, and File, Text and Under go through them, the nearest first.
 * ReadWholeFile and WriteWholeFile take any path and tell a failed open by their result.
 */
#include "engine/res/Resources.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <fstream>
#include <set>
#include <sstream>

namespace fs = std::filesystem;

std::vector<fs::path>& Resources::Roots() {
    // Made on the first call and then shared, so a change through the reference holds for later
    // lookups. If the link can't be read, the path is empty and so is the list.
    static std::vector<fs::path> roots = [] {
        std::error_code error;
        return RootsFrom(fs::read_symlink("/proc/self/exe", error));
    }();
    return roots;
}

// The outermost has the scenes. A folder of that name further up is the player's own.
std::vector<fs::path> Resources::RootsFrom(const fs::path& program) {
    std::vector<fs::path> found;
    std::error_code error;
    // For /srv/game/build/run it looks in /srv/game/build, then in /srv/game, and stops there if
    // that has the scenes.
    for (fs::path at = program.parent_path(); !at.empty() && at != at.root_path();
         at = at.parent_path()) {
        if (fs::is_directory(at / "assets", error))
            found.push_back(at / "assets");
        if (fs::is_directory(at / "assets/scenes", error))
            break;
    }
    return found;
}

std::optional<fs::path> Resources::File(std::string_view path) {
    std::error_code error;
    for (const fs::path& root : Roots()) {
        // path must be relative: an absolute one would replace root.
        fs::path file = root / path;
        if (fs::is_regular_file(file, error))
            return file;
        // Appended, not exchanged: "map.v2" is tried as "map.v2.csv". A nearer root wins with any
        // ending.
        for (const char* ending : {".csv", ".txt", ".xml", ".json", ".png"})
            if (fs::path whole = file.string() + ending; fs::is_regular_file(whole, error))
                return whole;
    }
    return std::nullopt;
}

std::optional<std::string> Resources::Text(std::string_view path) {
    auto file = File(path);
    return file ? ReadWholeFile(*file) : std::nullopt;
}

std::vector<std::string> Resources::Under(std::string_view folder, std::string_view ending) {
    // Sorts the names and merges those found under several roots; maps/one.xml is listed as
    // "maps/one".
    std::set<std::string> names;
    std::error_code error;
    for (const fs::path& root : Roots())
        for (fs::recursive_directory_iterator at(root / folder, error), end; at != end;
             at.increment(error))
            if (at->is_regular_file() && at->path().extension() == ending)
                names.insert(at->path().lexically_relative(root).replace_extension().string());
    return {names.begin(), names.end()};
}

std::optional<std::string> ReadWholeFile(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file)
        return std::nullopt;
    // In one piece as far as its size is known; the system's own files may hold more or less.
    std::error_code error;
    const uintmax_t size = fs::file_size(path, error);
    std::string content(error ? 0 : size, '\0');
    file.read(content.data(), std::streamsize(content.size()));
    content.resize(size_t(file.gcount()));
    std::ostringstream rest;
    // A short read leaves file in a failed state, but its buffer can still be read directly.
    rest << file.rdbuf();
    content += rest.view();
    return content;
}

bool WriteWholeFile(const fs::path& path, std::string_view content, bool onlyForTheUser) {
    std::error_code error;
    if (path.has_parent_path())
        fs::create_directories(path.parent_path(), error);
    // Written beside the target and renamed over it, so a reader finds the old file or the new
    // one, not half of one.
    std::string draft = path.string() + ".new";
    int file = ::open(draft.c_str(), O_WRONLY | O_CREAT | O_TRUNC, onlyForTheUser ? 0600 : 0644);
    if (file < 0)
        return false;
    bool whole = true;
    while (whole && !content.empty()) {
        ssize_t written = ::write(file, content.data(), content.size());
        // write may take only a part, and the loop then goes on with the rest.
        whole = written > 0;
        if (whole)
            content.remove_prefix(size_t(written));
    }
    // The data must reach the disk before the rename, or a power cut could leave an empty file
    // under the real name. whole stands last so that fsync and close run after a failure too.
    whole = ::fsync(file) == 0 && whole;
    whole = ::close(file) == 0 && whole;
    if (whole)
        fs::rename(draft, path, error);
    if (!whole || error) {
        fs::remove(draft, error);
        return false;
    }
    return true;
}

bool IsDiskFull(const fs::path& path) {
    constexpr uintmax_t leastToWrite = 64 << 10;
    std::error_code error;
    fs::space_info space = fs::space(path, error);
    // If the space can't be found out, the disk doesn't count as full.
    return !error && space.available < leastToWrite;
}
