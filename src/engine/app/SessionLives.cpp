#include "engine/app/SessionLives.h"

#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <cstring>

#include "engine/app/Options.h"
#include "engine/app/SessionScript.h"
#include "engine/res/DataFolder.h"

namespace {
// Answers how the process ended, once everything that it started has ended too.
int Live(std::vector<std::string> arguments) {
    std::string program = std::filesystem::read_symlink("/proc/self/exe");
    std::vector<char*> words{program.data()};
    for (std::string& argument : arguments)
        words.push_back(argument.data());
    words.push_back(nullptr);
    pid_t life = ::fork();
    if (life == 0) {
        ::setpgid(0, 0);
        ::prctl(PR_SET_PDEATHSIG, SIGKILL);
        ::execv(words[0], words.data());
        ::_exit(127);
    }
    int status = -1;
    if (life > 0)
        ::waitpid(life, &status, 0);
    while (::wait(nullptr) > 0) {
    }
    return status;
}
}  // namespace

int SessionLives::Play(const SessionScript& script, const Options& options,
                       std::vector<std::string> arguments) {
    ::prctl(PR_SET_CHILD_SUBREAPER, 1);
    std::string folder = options.data.empty() ? DataFolder::MakeTemporary().string() : options.data;
    arguments.insert(arguments.end(), {"--data", folder, "--life", ""});
    int exitCode = 0;
    for (size_t i = 0; i < script.lives.size() && exitCode == 0; ++i) {
        arguments.back() = std::to_string(i + 1);
        int status = Live(arguments);
        bool cut = !script.lives[i].empty() && script.lives[i].back().step == "powercut";
        if (WIFEXITED(status)) {
            exitCode = WEXITSTATUS(status);
        } else if (!cut || WTERMSIG(status) != SIGKILL) {
            std::fprintf(stderr, "brannic: life %zu of the session died: %s\n", i + 1,
                         strsignal(WTERMSIG(status)));
            exitCode = 1;
        }
    }
    std::error_code error;
    if (options.data.empty())
        std::filesystem::remove_all(folder, error);
    return exitCode;
}

void SessionLives::CutPower() {
    std::fflush(nullptr);
    // The game stands from here on. The server gets the time to finish what it was sent, or else
    // the machine's load would decide how a session goes on.
    ::usleep(500'000);
    // A life that was started by hand shares its group with whoever started it.
    ::kill(::getpgrp() == ::getpid() ? 0 : ::getpid(), SIGKILL);
    ::_exit(1);
}
