/*
 * Checks an address, notes it and hands it to xdg-open in a process of its own. Open is the way
 * in: IsAllowed filters by scheme and control characters, opened keeps what passed, and
 * StartOpener runs only outside a simulated run. Escape also keeps line ends of a refused address
 * out of the log.
 */
#include "engine/platform/Links.h"

#include <spawn.h>
#include <strings.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstring>
#include <thread>

#include "engine/base/Log.h"
#include "engine/base/ProgramLoad.h"
#include "engine/loop/Clock.h"

namespace {
std::vector<std::string> opened;
const AtProgramLoad reset(10, [] { opened.clear(); });

// Unsigned, since bytes of UTF-8 above 127 could be negative as char and count as control
// characters.
bool IsControl(unsigned char sign) { return sign < ' ' || sign == 127; }

bool IsAllowed(const std::string& address) {
    static constexpr const char* schemes[] = {"http://", "https://", "mailto:", "market://"};
    return std::ranges::none_of(address, IsControl) &&
           std::ranges::any_of(schemes, [&](const char* scheme) {
               return strncasecmp(address.c_str(), scheme, std::strlen(scheme)) == 0;
           });
}

// No shell: the address is one argument, whatever it holds.
bool StartOpener(std::string address) {
    char program[] = "xdg-open";
    char* arguments[] = {program, address.data(), nullptr};
    // A browser outlives the game and must not keep its sockets and locks.
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_addclosefrom_np(&actions, STDERR_FILENO + 1);
    pid_t child = 0;
    // The error is the result itself, not errno, and success only means that the program started.
    int failure = posix_spawnp(&child, program, &actions, nullptr, arguments, environ);
    posix_spawn_file_actions_destroy(&actions);
    if (failure) {
        Log::Warning(std::string("The link stays closed; xdg-open: ") + std::strerror(failure));
        return false;
    }
    // An ended child stays a zombie until it is waited for; this thread does so without holding up
    // the game.
    std::thread([child] { waitpid(child, nullptr, 0); }).detach();
    return true;
}
}  // namespace

bool Links::Open(const std::string& address) {
    if (!IsAllowed(address)) {
        Log::Warning("Not a web, mail or store address, so it is not opened: " + Escape(address));
        return false;
    }
    // Noted before the start, so the address stays in the list if the opener fails.
    opened.push_back(address);
    return Clock::simulated || StartOpener(address);
}

const std::vector<std::string>& Links::Opened() { return opened; }

std::string Links::Escape(std::string_view text) {
    static constexpr char digits[] = "0123456789ABCDEF";
    std::string escaped;
    for (unsigned char sign : text) {
        // A sign that isn't found gives npos, which is above 4. Other bytes are written as two hex
        // digits: 0xC3 becomes "%C3".
        if ((sign < 128 && std::isalnum(sign)) || std::string_view("-._~").find(char(sign)) < 4)
            escaped += char(sign);
        else
            escaped += {'%', digits[sign >> 4], digits[sign & 15]};
    }
    return escaped;
}
