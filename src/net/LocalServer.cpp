#include "net/LocalServer.h"

#include <fcntl.h>
#include <poll.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <thread>
#include <utility>

#include "core/Error.h"
#include "engine/base/Log.h"
#include "net/ServerLink.h"

using namespace std::chrono_literals;

namespace {
using Time = ServerLink::Time;

std::vector<std::string> command;  // empty while the game has no server of its own
pid_t process = 0;
int input = -1;   // it ends when this is closed, which the end of the game does in any case
int output = -1;  // what it prints
bool listening = false;
Time::time_point spawnedAt;
constexpr auto restartPause = 4s;  // for a server that ends again and again
constexpr auto longestEnd = 20s;   // a disk may hang for a while, and the last save behind it

// Beside the game; for tests and benchmarks that is one folder further up.
std::filesystem::path Program() {
    auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    auto beside = folder / "brannic-server", above = folder.parent_path() / "brannic-server";
    return !exists(beside) && exists(above) ? above : beside;
}

void ClosePipes() {
    close(std::exchange(input, -1));
    close(std::exchange(output, -1));
}

void Spawn() {
    listening = false;
    spawnedAt = Time::now();
    std::vector<char*> words;
    for (std::string& word : command)
        words.push_back(word.data());
    words.push_back(nullptr);
    int in[2], out[2];
    if (pipe2(in, O_CLOEXEC) != 0)
        return;
    if (pipe2(out, O_CLOEXEC) != 0) {
        close(in[0]);
        close(in[1]);
        return;
    }
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_adddup2(&files, in[0], STDIN_FILENO);
    posix_spawn_file_actions_adddup2(&files, out[1], STDOUT_FILENO);
    if (posix_spawn(&process, words[0], &files, nullptr, words.data(), environ) != 0)
        process = 0;
    posix_spawn_file_actions_destroy(&files);
    close(in[0]);
    close(out[1]);
    ClosePipes();
    input = in[1];
    output = out[0];
}

bool HasEnded() {
    if (process != 0 && waitpid(process, nullptr, WNOHANG) != 0)
        process = 0;
    return process == 0;
}

// Empty when it ends or stays silent for so many milliseconds.
std::string FirstLine(int patience = 30'000) {
    std::string line;
    pollfd wanted{output, POLLIN, 0};
    for (char c; poll(&wanted, 1, patience) > 0 && read(output, &c, 1) == 1; line += c)
        if (c == '\n')
            return line;
    return {};
}
}  // namespace

std::string LocalServer::Start(const std::filesystem::path& dataFolder,
                               std::vector<std::string> arguments) {
    Stop();
    auto program = Program();
    command = {program, "--data", dataFolder, "--with-parent"};
    command.insert(command.end(), arguments.begin(), arguments.end());
    Spawn();
    constexpr std::string_view ready = "listening on ";
    std::string line = process != 0 ? FirstLine() : "";
    if (!line.starts_with(ready)) {
        Stop();
        throw Error(ErrorKind::io, "the game's server " + program.string() + " did not start" +
                                       (line.empty() ? "" : ": " + line));
    }
    command.insert(command.end(), {"--port", line.substr(line.rfind(':') + 1)});
    listening = true;
    return line.substr(ready.size());
}

bool LocalServer::IsStarted() { return !command.empty(); }

bool LocalServer::KeepRunning() {
    if (!IsStarted())
        return true;
    if (HasEnded()) {
        if (!ServerLink::lockStep && Time::now() < spawnedAt + restartPause)
            return false;
        Log::Warning("the game's server has ended and is started again");
        Spawn();
    }
    // Its one line comes whole or not at all.
    if (!listening && process != 0)
        listening = !(ServerLink::lockStep ? FirstLine() : FirstLine(0)).empty();
    return listening || ServerLink::lockStep;
}

void LocalServer::Kill() {
    if (!HasEnded() && kill(process, SIGKILL) == 0)
        waitpid(std::exchange(process, 0), nullptr, 0);
}

void LocalServer::Stop() {
    command.clear();
    if (!HasEnded())
        kill(process, SIGTERM);
    for (auto deadline = Time::now() + longestEnd; !HasEnded(); std::this_thread::sleep_for(1ms))
        if (Time::now() > deadline)
            kill(process, SIGKILL);
    ClosePipes();
}
