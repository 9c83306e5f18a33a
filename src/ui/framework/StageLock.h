#pragma once

#include <string>

// Something that opens when a stage is cleared, named by the stage's number; 0 locks nothing.
namespace StageLock {
bool IsLocked(int needChapterNum);
std::string Caption(int needChapterNum);  // "챕터1-3"
// True when it is open; else a toast names the stage.
bool Check(int needChapterNum);
}  // namespace StageLock
