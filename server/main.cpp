#include <sys/stat.h>

#include <csignal>
#include <cstdio>

#include "core/io/VnCrypto.h"
#include "server/GameServer.h"
#include "server/http/HttpServer.h"

// The game that started it reads the first line, and shows the player why there is no server.
static bool gameIsWaiting = false;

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

    server::GameServer game(options);
    VnCrypto::UseKeysOf(options.data);
    server::HttpServer sockets(game, options.port);
    std::printf("listening on http://127.0.0.1:%d\n", sockets.Port());
    std::fflush(stdout);
    gameIsWaiting = false;
    sockets.Run(options.withParent);
    return 0;
} catch (const std::exception& error) {
    std::fprintf(stderr, "brannic-server: %s\n", error.what());
    if (gameIsWaiting)
        std::printf("%s\n", error.what());
    return 1;
}
