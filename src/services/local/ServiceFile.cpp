/*
 * Keeps JSON values as files in the data folder; without that folder reading gives null and
 * writing gives false.
 */
#include "services/local/ServiceFile.h"

#include "core/log/Trace.h"
#include "engine/res/DataFolder.h"
#include "engine/res/Resources.h"

Json ServiceFile::Read(const std::string& name) {
    if (DataFolder::Path().empty())
        return {};
    const std::filesystem::path file = DataFolder::Path() / name;
    Json content;
    // A file without text to read leaves `content` null. Only text that can't be parsed is put
    // aside.
    if (auto text = ReadWholeFile(file); text && !Json::TryParse(*text, content)) {
        // A rename that fails must not throw, since the caller gets null either way.
        std::error_code ignored;
        std::filesystem::rename(file, file.string() + ".damaged", ignored);
        vn::traceWarn(file.string() + " is damaged and was put aside");
        return {};
    }
    return content;
}

bool ServiceFile::Write(const std::string& name, const Json& content) {
    return !DataFolder::Path().empty() &&
           WriteWholeFile(DataFolder::Path() / name, content.Text(), true);
}
