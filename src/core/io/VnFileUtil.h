#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "core/io/FJson.h"
#include "core/text/StringUtil.h"

// Which folder a path starts from.
enum class SpecialPathMode {
    None,
    Desktop,
    AppDir,
    DataDir,
    PersistentDir,
    StreamingAssetDir,
    CacheDir,
    LogPath
};

// Files and folders. Writing makes the folders that are missing; what the disk refuses comes as an
// io error.
namespace VnFileUtil {

std::string GetCwd();
std::string GetSpecialPath(SpecialPathMode pathMode);
std::string GetDesktopPath();
std::string GetAssetOr_DataPath();
std::string GetStreamingAssetPath();
std::string GetPersistentPath();
std::string GetCachePath();
std::string GetExePath();
std::string GetExeDirPath();
std::string GetAssemblyPath();  // the library is part of the program
std::string GetAssemblyDirPath();

std::string PathCombine(const std::vector<std::string>& paths);
std::string PathJoin(const std::vector<std::string>& paths);
std::string PathCombineFullPath(const std::vector<std::string>& paths);
std::string CreateDirectorySafe(const std::string& path);

bool Exists(const std::string& filePath, SpecialPathMode pathMode = SpecialPathMode::None);
bool IsDirectory(const std::string& path);
bool IsWritable(const std::string& path);
// Of a file or a whole folder; true when it is gone.
bool Delete(const std::string& filePath, SpecialPathMode pathMode = SpecialPathMode::None);
void DeleteDirectory(const std::string& path);  // what links inside lead to is left alone

std::string ReadText(const std::string& filePath, SpecialPathMode pathMode = SpecialPathMode::None);
void WriteText(const std::string& filePath, std::string_view data,
               SpecialPathMode pathMode = SpecialPathMode::None);
void AppendText(const std::string& filePath, std::string_view data,
                SpecialPathMode pathMode = SpecialPathMode::None);
Bytes ReadBytes(const std::string& filePath, SpecialPathMode pathMode = SpecialPathMode::None);
void WriteBytes(const std::string& filePath, ByteView data,
                SpecialPathMode pathMode = SpecialPathMode::None);

// Records as compressed JSON.
template <class T>
T ReadBinaryObject(const std::string& filePath, SpecialPathMode pathMode = SpecialPathMode::None) {
    return FJson::Deserialize<T>(TextOf(StringUtil::Decompress(ReadBytes(filePath, pathMode))));
}
template <class T>
void WriteBinaryObject(const std::string& filePath, const T& obj,
                       SpecialPathMode pathMode = SpecialPathMode::None) {
    WriteBytes(filePath, StringUtil::Compress(BytesOf(FJson::Serialize(obj))), pathMode);
}

// Names may hold "*" and "?".
std::vector<std::string> GetFilesRecusively(const std::string& dirPath,
                                            const std::string& fileNamePattern = "*");
std::vector<std::string> GetDirecotiesOnlyRecursively(const std::string& dirPath,
                                                      const std::string& dirNamePattern = "*");
std::vector<std::string> GetFilesAndDirecotiesRecursively(const std::string& dirPath,
                                                          const std::string& namePattern = "*");
// Calls back for each file whose path ends so, sub-folders first. A folder that can't be read is
// logged and left out.
void DirSearch(const std::string& dirPath, std::string_view endStr,
               const std::function<void(const std::string&)>& callback);
void DirectoryCopy(const std::string& sourceDirName, const std::string& destDirName,
                   bool copySubDirs);

int64_t ComputeFileHash(const std::string& filePath);
int64_t ComputeBytesHash(ByteView data);

}  // namespace VnFileUtil
