#pragma once

#include <functional>
#include <string>
#include <string_view>

// The engine's log: one line a call, from any thread.
enum class LogLevel { info, warning, error, exception };

namespace Log {
void Write(LogLevel level, std::string_view text);
inline void Info(std::string_view text) { Write(LogLevel::info, text); }
inline void Warning(std::string_view text) { Write(LogLevel::warning, text); }
inline void Error(std::string_view text) { Write(LogLevel::error, text); }

// Keeps warnings, errors and notes in this file from now on. One that is there already stays beside
// it as ".old". An empty path ends the keeping.
void KeepIn(const std::string& file);
void Note(std::string_view text);  // a line for that file alone
std::string KeptIn();              // its path; empty without one

// How many errors (and exceptions) were written since the start of the run.
int ErrorCount();

// Sends lines elsewhere instead of to the standard streams; an empty sink restores those.
using Sink = std::function<void(LogLevel, std::string_view)>;
void SetSink(Sink sink);
}  // namespace Log
