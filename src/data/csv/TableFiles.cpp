#include "data/csv/TableFiles.h"

#include <algorithm>
#include <filesystem>
#include <fstream>

namespace fs = std::filesystem;

namespace {
std::string tableFolder;

// The game's own assets lie beside the program or above it.
fs::path AssetFolder() {
    static const fs::path found = [] {
        std::error_code error;
        fs::path program = fs::read_symlink("/proc/self/exe", error).parent_path();
        for (fs::path start : {fs::current_path(error), program})
            for (fs::path folder = start; folder != folder.parent_path();
                 folder = folder.parent_path())
                if (fs::is_directory(folder / "assets" / "tables", error))
                    return folder / "assets";
        return fs::path("assets");
    }();
    return found;
}

std::string ReadText(const fs::path& file) {
    std::ifstream stream(file, std::ios::binary);
    std::string text(fs::file_size(file), '\0');
    stream.read(text.data(), text.size());
    return text;
}
}  // namespace

void SetTableFolder(std::string folder) { tableFolder = std::move(folder); }

std::vector<TableFile> ReadTableFiles(const std::string& path) {
    size_t dash = path.rfind(" - "), slash = path.rfind('/');
    std::string sheet = path.substr(dash != path.npos ? dash + 3 : slash + 1);
    fs::path folder = tableFolder.empty() ? AssetFolder() : fs::path(tableFolder);
    fs::path place = sheet == "Local" ? folder / "text" : folder / "tables" / sheet;

    std::vector<fs::path> files;
    std::error_code error;
    if (fs::is_directory(place, error)) {
        for (const auto& entry : fs::directory_iterator(place))
            if (entry.path().extension() == ".csv")
                files.push_back(entry.path());
        std::ranges::sort(files);
    } else if (place += ".csv"; fs::is_regular_file(place, error)) {
        files.push_back(place);
    }

    std::vector<TableFile> texts;
    for (const fs::path& file : files)
        texts.push_back({fs::relative(file, folder.parent_path()).string(), ReadText(file)});
    return texts;
}
