/*
 * Reads, writes, lists, copies and deletes files, mostly through std::filesystem. Functions that
 * take a `SpecialPathMode` first let `Resolve` put the chosen folder before the path. Reading then
 * goes through `ReadWhole` and writing through `Write`, which turn failures into io errors; the
 * text functions add only the handling of byte-order marks or the open mode. The listing and
 * copying functions take plain paths, and filesystem exceptions pass through them, except in
 * `DirSearch`, which logs them.
 */
#include "core/io/VnFileUtil.h"

#include <fnmatch.h>
#include <unistd.h>

#include <cstring>
#include <filesystem>
#include <fstream>

#include "core/log/Trace.h"
#include "engine/base/Log.h"
#include "engine/res/DataFolder.h"
#include "engine/res/Resources.h"
#include "engine/text/Utf.h"

namespace fs = std::filesystem;

namespace VnFileUtil {

std::string GetCwd() { return fs::current_path(); }

static fs::path FromEnvironment(const char* variable, const char* belowHome) {
    // A variable that is set but empty counts as unset.
    if (const char* value = std::getenv(variable); value && *value)
        return value;
    return DataFolder::Home() / belowHome;
}

std::string GetSpecialPath(SpecialPathMode pathMode) {
    auto assets = [] { return Resources::Roots().empty() ? "" : Resources::Roots().front(); };
    switch (pathMode) {
        case SpecialPathMode::Desktop:
            return FromEnvironment("XDG_DESKTOP_DIR", "Desktop");
        case SpecialPathMode::AppDir:
            // Made canonical first, because the parent is cut from the text of the path: an
            // existing relative root "assets" would otherwise have an empty parent.
            return fs::weakly_canonical(assets()).parent_path();
        case SpecialPathMode::DataDir:
        case SpecialPathMode::StreamingAssetDir:
            return assets();
        case SpecialPathMode::PersistentDir:
            return DataFolder::Path().empty() ? DataFolder::OfTheUser() : DataFolder::Path();
        case SpecialPathMode::CacheDir:
            return FromEnvironment("XDG_CACHE_HOME", ".cache") / "brannic";
        case SpecialPathMode::LogPath:
            return Log::KeptIn();
        default:
            return "";
    }
}
std::string GetDesktopPath() { return GetSpecialPath(SpecialPathMode::Desktop); }
std::string GetAssetOr_DataPath() { return GetSpecialPath(SpecialPathMode::DataDir); }
std::string GetStreamingAssetPath() { return GetSpecialPath(SpecialPathMode::StreamingAssetDir); }
std::string GetPersistentPath() { return GetSpecialPath(SpecialPathMode::PersistentDir); }
std::string GetCachePath() { return GetSpecialPath(SpecialPathMode::CacheDir); }
// On Linux this link leads to the running program, whatever the current folder is.
std::string GetExePath() { return fs::read_symlink("/proc/self/exe"); }
std::string GetExeDirPath() { return fs::path(GetExePath()).parent_path(); }
std::string GetAssemblyPath() { return GetExePath(); }
std::string GetAssemblyDirPath() { return GetExeDirPath(); }

// Joins by the rules of fs::path: "a" and "b" give "a/b", but an absolute part discards all before
// it, so "a" and "/b" give "/b".
std::string PathCombine(const std::vector<std::string>& paths) {
    if (paths.empty())
        throw Error("parameter must be > 0");
    fs::path combined = paths.front();
    for (size_t i = 1; i < paths.size(); i++)
        combined /= paths[i];
    return combined;
}
std::string PathJoin(const std::vector<std::string>& paths) { return PathCombine(paths); }
std::string PathCombineFullPath(const std::vector<std::string>& paths) {
    // Starts from the current folder and folds ".." in the text alone, without asking the disk, so
    // links are not resolved.
    return fs::absolute(PathCombine(paths)).lexically_normal();
}

// `None` gives an empty folder, which leaves the path as it is. An absolute path wins over any
// folder.
static fs::path Resolve(const std::string& filePath, SpecialPathMode pathMode) {
    return fs::path(GetSpecialPath(pathMode)) / filePath;
}

std::string CreateDirectorySafe(const std::string& path) {
    fs::create_directories(path);
    return path;
}

bool Exists(const std::string& filePath, SpecialPathMode pathMode) {
    // Follows links, so a link whose target is gone doesn't exist here, though `Delete` still
    // removes it.
    return fs::exists(Resolve(filePath, pathMode));
}
bool IsDirectory(const std::string& path) { return fs::is_directory(path); }
bool IsWritable(const std::string& path) { return access(path.c_str(), W_OK) == 0; }

bool Delete(const std::string& filePath, SpecialPathMode pathMode) {
    fs::path path = Resolve(filePath, pathMode);
    // symlink_status looks at the link itself. With plain status a broken link would seem to be
    // missing, and a link to a folder would be taken for the folder.
    if (!fs::exists(fs::symlink_status(path)))
        return false;
    if (fs::is_directory(fs::symlink_status(path)))
        DeleteDirectory(path);
    else
        fs::remove(path);
    return !fs::exists(fs::symlink_status(path));
}

// Removes links as links; never goes through one.
void DeleteDirectory(const std::string& path) {
    std::error_code failed;
    // The first pass keeps its error to itself, so that a folder which changed meanwhile gets a
    // second try. That one throws if it fails too. A path that doesn't exist is no error.
    fs::remove_all(path, failed);
    if (failed)
        fs::remove_all(path);
}

static std::string ReadWhole(const fs::path& path) {
    auto content = ReadWholeFile(path);
    if (!content)
        throw Error(ErrorKind::io, "Can't read " + path.string());
    return std::move(*content);
}

static void Write(const fs::path& path, std::string_view data, std::ios::openmode mode) {
    std::error_code failed;  // then the file can't be written either
    // The error is dropped because opening the file decides. A bare name such as "x" has an empty
    // parent, yet can be written to the current folder.
    fs::create_directories(path.parent_path(), failed);
    std::ofstream file(path, std::ios::binary | mode);
    file.write(data.data(), std::streamsize(data.size()));
    // The stream buffers, so a full disk may show only at the flush; the destructor would swallow
    // it. A file that didn't open fails here as well.
    if (!file.flush())
        throw Error(ErrorKind::io, "Can't write " + path.string());
}

// Of bytes behind a byte-order mark, in units of two or four bytes.
static std::string FromWideBytes(std::string_view bytes, size_t width, bool highFirst) {
    std::u16string halves;
    std::string text;
    // Starts at `width` because the mark is as long as one unit. An incomplete unit at the end is
    // dropped. With the low byte first, 41 00 is read from its second byte and gives 0x0041.
    for (size_t at = width; at + width <= bytes.size(); at += width) {
        char32_t unit = 0;
        for (size_t i = 0; i < width; i++)
            unit = unit << 8 | uint8_t(bytes[at + (highFirst ? i : width - 1 - i)]);
        // Units of two bytes are gathered before converting, since a character beyond U+FFFF takes
        // two of them. A four-byte unit is a whole character, and one out of range becomes U+FFFD.
        if (width == 2)
            halves += char16_t(unit);
        else
            AppendUtf8(text, unit <= 0x10FFFF ? unit : 0xFFFD);
    }
    return width == 2 ? FromUtf16(halves) : text;
}

std::string ReadText(const std::string& filePath, SpecialPathMode pathMode) {
    std::string text = ReadWhole(Resolve(filePath, pathMode));
    using namespace std::string_view_literals;
    // The four-byte marks must come first, as FF FE 00 00 also starts with the two-byte mark FF
    // FE. The sv suffix keeps the zero bytes, at which a plain C string would end.
    for (auto mark : {"\xFF\xFE\0\0"sv, "\0\0\xFE\xFF"sv, "\xFF\xFE"sv, "\xFE\xFF"sv})
        if (text.starts_with(mark))
            return FromWideBytes(text, mark.size(), mark[0] != '\xFF');
    return text.starts_with("\xEF\xBB\xBF") ? text.substr(3) : text;
}
void WriteText(const std::string& filePath, std::string_view data, SpecialPathMode pathMode) {
    Write(Resolve(filePath, pathMode), data, std::ios::trunc);
}
void AppendText(const std::string& filePath, std::string_view data, SpecialPathMode pathMode) {
    Write(Resolve(filePath, pathMode), data, std::ios::app);
}
Bytes ReadBytes(const std::string& filePath, SpecialPathMode pathMode) {
    std::string content = ReadWhole(Resolve(filePath, pathMode));
    return {content.begin(), content.end()};
}
void WriteBytes(const std::string& filePath, ByteView data, SpecialPathMode pathMode) {
    WriteText(filePath, {reinterpret_cast<const char*>(data.data()), data.size()}, pathMode);
}

template <class Accepts>
static std::vector<std::string> Below(const std::string& dirPath, const std::string& pattern,
                                      Accepts accepts) {
    // The pattern is held against the last name alone, not the path, and "*" also matches names
    // that start with a dot. The iterator lists links to folders but doesn't enter them.
    std::vector<std::string> found;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(dirPath))
        if (accepts(entry) && fnmatch(pattern.c_str(), entry.path().filename().c_str(), 0) == 0)
            found.push_back(entry.path());
    return found;
}

std::vector<std::string> GetFilesRecusively(const std::string& dirPath,
                                            const std::string& fileNamePattern) {
    // is_directory follows links, so a link to a folder is missing here and appears among the
    // folders. Broken links count as files.
    return Below(dirPath, fileNamePattern, [](const auto& entry) { return !entry.is_directory(); });
}
std::vector<std::string> GetDirecotiesOnlyRecursively(const std::string& dirPath,
                                                      const std::string& dirNamePattern) {
    return Below(dirPath, dirNamePattern, [](const auto& entry) { return entry.is_directory(); });
}
std::vector<std::string> GetFilesAndDirecotiesRecursively(const std::string& dirPath,
                                                          const std::string& namePattern) {
    return Below(dirPath, namePattern, [](const auto&) { return true; });
}

void DirSearch(const std::string& dirPath, std::string_view endStr,
               const std::function<void(const std::string&)>& callback) {
    // Each level catches for itself, so a failing sub-folder doesn't stop its siblings. An
    // exception from the callback is caught too, and ends the search of that one folder. Links to
    // folders are neither entered nor reported.
    try {
        for (const fs::directory_entry& entry : fs::directory_iterator(dirPath))
            if (entry.is_directory() && !entry.is_symlink())
                DirSearch(entry.path(), endStr, callback);
        for (const fs::directory_entry& entry : fs::directory_iterator(dirPath))
            if (!entry.is_directory() && entry.path().string().ends_with(endStr) && callback)
                callback(entry.path());
    } catch (const std::exception& error) {
        vn::traceError(error);
    }
}

using Copies = std::vector<std::pair<fs::path, fs::path>>;
static void ListCopies(const fs::path& source, const fs::path& copy, bool copySubDirs,
                       Copies& copies) {
    // The folder goes in before its contents, so that `DirectoryCopy`, which works from front to
    // back, has made it when the files arrive.
    copies.emplace_back(source, copy);
    for (const fs::directory_entry& entry : fs::directory_iterator(source)) {
        fs::path inCopy = copy / entry.path().filename();
        if (!entry.is_directory())
            copies.emplace_back(entry.path(), inCopy);
        else if (copySubDirs)
            ListCopies(entry.path(), inCopy, true, copies);
    }
}

void DirectoryCopy(const std::string& sourceDirName, const std::string& destDirName,
                   bool copySubDirs) {
    if (!fs::is_directory(sourceDirName))
        throw Error(ErrorKind::notFound,
                    "Source directory does not exist or could not be found: " + sourceDirName);
    // The copy may lie inside its source, so all is listed before anything is made.
    Copies copies;
    ListCopies(sourceDirName, destDirName, copySubDirs, copies);
    // Existing folders are fine, but copy_file throws when the target file exists; what was copied
    // before that stays.
    for (const auto& [source, copy] : copies)
        if (fs::is_directory(source))
            fs::create_directories(copy);
        else
            fs::copy_file(source, copy);
}

int64_t ComputeFileHash(const std::string& filePath) {
    return ComputeBytesHash(ReadBytes(filePath));
}
int64_t ComputeBytesHash(ByteView data) {
    int64_t hash;
    // Takes the first 8 of the 16 bytes of the MD5 sum in the machine's own byte order, so the
    // result can be negative and differs between machines of different byte order.
    std::memcpy(&hash, Crypto::Md5(data).data(), sizeof hash);
    return hash;
}

}  // namespace VnFileUtil
