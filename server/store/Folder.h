#pragma once

#include <filesystem>
#include <string_view>

namespace server {

// The data folder, held by one server at a time. It is made for its owner alone when it is missing.
class Folder {
public:
    explicit Folder(std::filesystem::path path);
    Folder(const Folder&) = delete;
    ~Folder();

    std::filesystem::path operator/(const char* name) const { return path / name; }

    // Adds to the readable log of what players do. A full log is put aside in place of the last.
    void AppendToPlayerLog(std::string_view lines) const;

private:
    std::filesystem::path path;
    int lock = -1;
};

}  // namespace server
