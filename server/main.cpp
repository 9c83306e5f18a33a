#include <sys/stat.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <ctime>

#include "core/io/VnCrypto.h"
#include "engine/base/Log.h"
#include "server/GameServer.h"
#include "server/http/HttpServer.h"

// The game that started it reads the first line, and shows the player why there is no server.
static bool gameIsWaiting = false;

// Whoever starts a terminal may leave it the variable, so it counts for the stream that it names.
static bool IsJournal(int stream) {
    const char* journal = std::getenv("JOURNAL_STREAM");
    struct stat info;
    return journal && fstat(stream, &info) == 0 &&
           journal == std::to_string(info.st_dev) + ":" + std::to_string(info.st_ino);
}

static void PrintWithTime(LogLevel level, std::string_view text) {
    char clock[32];
    std::time_t now = std::time(nullptr);
    std::tm local{};
    std::strftime(clock, sizeof clock, "%Y-%m-%d %H:%M:%S", localtime_r(&now, &local));
    std::FILE* stream = level == LogLevel::info ? stdout : stderr;
    std::fprintf(stream, "%s  %.*s\n", clock, int(text.size()), text.data());
    std::fflush(stream);
}

static void PrintTroubles(LogLevel level, std::string_view text) {
    if (level != LogLevel::info)
        std::fprintf(stderr, "%.*s\n", int(text.size()), text.data());
}

int main(int count, char** arguments) try {
    auto options = server::Options::Parse({arguments + 1, arguments + count});
    if (options.help) {
        std::fputs(server::Options::Usage(), stdout);
        return 0;
    }
    gameIsWaiting = options.withParent;
    ::umask(0077);  // every file is for its owner alone
    // A closed pipe and a file that may not grow are errors of one write, not the end.
    std::signal(SIGPIPE, SIG_IGN);
    std::signal(SIGXFSZ, SIG_IGN);
    // The end of a terminal reaches the game too, which has yet to save.
    if (options.withParent)
        std::signal(SIGHUP, SIG_IGN);

    // A note about a table must not be the line that the game waits for.
    if (options.withParent)
        Log::SetSink(PrintTroubles);
    server::GameServer game(options);
    VnCrypto::UseKeysOf(options.data);
    server::HttpServer sockets(game, options.port);
    // The system's journal has the time already.
    bool hasTime = options.withParent || IsJournal(STDOUT_FILENO);
    Log::SetSink(hasTime ? Log::Sink() : PrintWithTime);
    Log::Info("listening on http://127.0.0.1:" + std::to_string(sockets.Port()));
    gameIsWaiting = false;
    sockets.Run(options.withParent);
    if (!options.withParent)
        Log::Info("stopped, with everything saved");
    return 0;
} catch (const std::exception& error) {
    std::fprintf(stderr, "brannic-server: %s\n", error.what());
    if (gameIsWaiting)
        std::printf("%s\n", error.what());
    return 1;
}
