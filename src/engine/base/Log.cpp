/*
 * Sends each log line, under one mutex, to a list of error texts in memory, to a file kept for
 * players, and to either a sink or the standard streams. Write chooses among them by level, while
 * Note goes to the file alone. LoggedErrors::Since reads the list by a count that Log::ErrorCount
 * gave earlier, which works because Write raises the counter and adds the text together.
 */
#include "engine/base/Log.h"

#include <sys/stat.h>

#include <atomic>
#include <cstdio>
#include <ctime>
#include <filesystem>
#include <memory>
#include <mutex>

#include "engine/base/LoggedErrors.h"

namespace {
std::mutex mutex;
// Atomic so that ErrorCount can read it without taking the mutex.
std::atomic<int> errors = 0;
// Texts, file and sink are never destroyed: work that is stuck may log while the program ends.
[[clang::no_destroy]] std::vector<std::string> errorTexts;

// The file for players who want to tell what went wrong.
class KeptFile {
public:
    void Open(std::string path) {
        std::error_code error;
        // Closed before the rename, so a full file has all its text when it becomes the ".old"
        // one. An older ".old" is replaced.
        stream.reset();
        file = std::move(path);
        if (file.empty())
            return;
        // The result goes unread: on a first run there is nothing to rename.
        std::filesystem::rename(file, file + ".old", error);
        stream.reset(std::fopen(file.c_str(), "we"));
        if (stream)
            fchmod(fileno(stream.get()), S_IRUSR | S_IWUSR);
    }
    void Add(std::string_view text) {
        constexpr long full = 16 << 20;
        if (!stream)
            return;
        char clock[32];
        std::time_t now = std::time(nullptr);
        std::tm local{};
        std::strftime(clock, sizeof clock, "%Y-%m-%d %H:%M:%S", localtime_r(&now, &local));
        std::fprintf(stream.get(), "%s  %.*s\n", clock, int(text.size()), text.data());
        std::fflush(stream.get());
        // At more than 16 MiB the file moves aside and a new one starts, so the two together hold
        // about 32 MiB. Open takes its own copy of the path, since it assigns to the same member.
        if (std::ftell(stream.get()) > full)
            Open(file);
    }

    const std::string& Path() const { return file; }

private:
    struct Closer {
        void operator()(std::FILE* stream) const { std::fclose(stream); }
    };
    std::string file;
    std::unique_ptr<std::FILE, Closer> stream;
};
[[clang::no_destroy]] KeptFile keptFile;

Log::Sink& CurrentSink() {
    [[clang::no_destroy]] static Log::Sink sink;
    return sink;
}

// Lines may be wrapped in a colour tag for whoever shows them richly; the console doesn't.
std::string_view WithoutColor(std::string_view text) {
    constexpr std::string_view end = "</color>";
    if (!text.starts_with("<color=") || !text.ends_with(end))
        return text;
    // The end goes first, then all up to the first '>': "<color=red>Hi</color>" becomes "Hi".
    text.remove_suffix(end.size());
    return text.substr(text.find('>') + 1);
}
}  // namespace

void Log::Write(LogLevel level, std::string_view text) {
    std::lock_guard lock(mutex);
    // The count goes on past 10000 though the texts stop there, each cut to 500 bytes.
    if (level >= LogLevel::error && ++errors <= 10000)
        errorTexts.emplace_back(text.substr(0, 500));
    if (level >= LogLevel::warning)
        keptFile.Add(WithoutColor(text));
    // A sink gets the colour tags too. It runs with the mutex held, so it must not log itself.
    if (CurrentSink())
        return CurrentSink()(level, text);
    text = WithoutColor(text);
    std::FILE* stream = level == LogLevel::info ? stdout : stderr;
    std::fprintf(stream, "%.*s\n", int(text.size()), text.data());
    std::fflush(stream);
}

void Log::KeepIn(const std::string& file) {
    std::lock_guard lock(mutex);
    keptFile.Open(file);
}

void Log::Note(std::string_view text) {
    std::lock_guard lock(mutex);
    keptFile.Add(text);
}

std::string Log::KeptIn() {
    std::lock_guard lock(mutex);
    return keptFile.Path();
}

int Log::ErrorCount() { return errors; }

std::vector<std::string> LoggedErrors::Since(int count) {
    std::lock_guard lock(mutex);
    // A count beyond the kept texts gives an empty list.
    return {errorTexts.begin() + std::min<size_t>(count, errorTexts.size()), errorTexts.end()};
}

void Log::SetSink(Sink sink) {
    std::lock_guard lock(mutex);
    CurrentSink() = std::move(sink);
}
