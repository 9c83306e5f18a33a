#include "engine/base/Log.h"

#include <atomic>
#include <cstdio>
#include <mutex>

namespace {
std::mutex mutex;
std::atomic<int> errors = 0;

Log::Sink& CurrentSink() {
    static Log::Sink sink;
    return sink;
}
}  // namespace

void Log::Write(LogLevel level, std::string_view text) {
    if (level >= LogLevel::error)
        ++errors;
    std::lock_guard lock(mutex);
    if (CurrentSink())
        return CurrentSink()(level, text);
    std::FILE* stream = level == LogLevel::info ? stdout : stderr;
    std::fprintf(stream, "%.*s\n", int(text.size()), text.data());
    std::fflush(stream);
}

int Log::ErrorCount() { return errors; }

void Log::SetSink(Sink sink) {
    std::lock_guard lock(mutex);
    CurrentSink() = std::move(sink);
}
