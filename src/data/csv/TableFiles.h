#pragma once

#include <string>
#include <vector>

struct TableFile {
    std::string name;  // for messages
    std::string text;
};

// The files of a table. "Tables/Brannic - Chapter" is assets/tables/Chapter.csv; a table that many
// hands write is a folder, assets/tables/Skill/*.csv, read in the order of the file names. The
// texts of all languages, "Tables/Brannic - Local", are assets/text/*.csv. None when there is no
// such table.
std::vector<TableFile> ReadTableFiles(const std::string& path);
