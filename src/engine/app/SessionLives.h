#pragma once

#include <string>
#include <vector>

class SessionScript;
struct Options;

// Plays a session that ends the game on its way: one new process for each life, all on one folder.
namespace SessionLives {
// Answers the exit code. It stops at the first life that fails.
int Play(const SessionScript& script, const Options& options, std::vector<std::string> arguments);

// Ends this life's process, and all that it has started, without letting them say a word.
[[noreturn]] void CutPower();
}  // namespace SessionLives
