/*
 * Finds the files of a table by the last part of its path: first the single file, then those of
 * the folder.
 */
#include "data/csv/TableFiles.h"

#include "engine/res/Resources.h"

std::vector<TableFile> ReadTableFiles(const std::string& path) {
    size_t dash = path.rfind(" - "), slash = path.rfind('/');
    // Without a dash or a slash, `npos + 1` is 0 and the whole path is the name.
    std::string sheet = path.substr(dash != path.npos ? dash + 3 : slash + 1);
    std::string place = sheet == "Local" ? "text" : "tables/" + sheet;

    std::vector<TableFile> files;
    if (auto text = Resources::Text(place + ".csv"))
        files.push_back({place + ".csv", std::move(*text)});
    for (const std::string& name : Resources::Under(place, ".csv"))
        if (auto text = Resources::Text(name + ".csv"))
            files.push_back({name + ".csv", std::move(*text)});
    return files;
}
