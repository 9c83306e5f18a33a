#include "core/io/Processes.h"

#include <fcntl.h>
#include <poll.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstring>

#include "core/Error.h"

namespace vn {

std::vector<std::string> SplitArguments(const std::string& arguments) {
    std::vector<std::string> parts;
    bool quoted = false, open = false;
    for (size_t i = 0; i < arguments.size(); i++) {
        char c = arguments[i];
        if (c == '"') {
            quoted = !quoted;
            if (!open)
                parts.emplace_back();
            open = true;
            continue;
        }
        if (!quoted && (c == ' ' || c == '\t')) {
            open = false;
            continue;
        }
        if (!open)
            parts.emplace_back();
        open = true;
        if (c == '\\' && i + 1 < arguments.size() && arguments[i + 1] == '"')
            c = arguments[++i];
        parts.back() += c;
    }
    return parts;
}

ProcessStartInfo SetupProcessStartInfo(std::string& fileName, const std::string& args,
                                       const std::string& workingDir) {
    if (fileName.find(' ') != fileName.npos) {
        if (!fileName.starts_with('"'))
            fileName.insert(0, "\"");
        if (!fileName.ends_with('"'))
            fileName += '"';
    }
    return {fileName, args, workingDir};
}

namespace {
struct Pipe {
    int ends[2];
    Pipe() {
        if (pipe2(ends, O_CLOEXEC) != 0)
            throw Error(ErrorKind::io, "No pipe for another program.");
    }
    ~Pipe() {
        close(ends[0]);
        if (ends[1] >= 0)
            close(ends[1]);
    }
    void CloseWriting() { close(std::exchange(ends[1], -1)); }
};

// The parent's variables with the plain locale, for the child alone.
std::vector<std::string> ChildEnvironment() {
    std::vector<std::string> variables{"LC_ALL=C"};
    for (char** variable = environ; *variable; variable++)
        if (std::strncmp(*variable, "LC_ALL=", 7) != 0)
            variables.push_back(*variable);
    return variables;
}

std::vector<char*> Pointers(std::vector<std::string>& texts) {
    std::vector<char*> pointers;
    for (std::string& text : texts)
        pointers.push_back(text.data());
    pointers.push_back(nullptr);
    return pointers;
}

// Both at once, so that neither fills up and holds the program back.
void ReadBoth(Pipe& output, Pipe& errors, ProcessResult& result) {
    pollfd sources[] = {{output.ends[0], POLLIN, 0}, {errors.ends[0], POLLIN, 0}};
    std::string* targets[] = {&result.output, &result.errorOutput};
    for (int open = 2; open > 0;) {
        poll(sources, 2, -1);
        for (int i = 0; i < 2; i++) {
            if (!sources[i].revents)
                continue;
            char buffer[65536];
            ssize_t count = read(sources[i].fd, buffer, sizeof buffer);
            if (count > 0) {
                targets[i]->append(buffer, size_t(count));
            } else if (count == 0 || errno != EINTR) {
                sources[i].fd = -1;
                open--;
            }
        }
    }
}
}  // namespace

ProcessResult RunProcess(const ProcessStartInfo& psi) {
    std::vector<std::string> arguments = SplitArguments(psi.arguments);
    std::string program = psi.fileName;
    std::erase(program, '"');
    arguments.insert(arguments.begin(), program);
    std::vector<std::string> environment = ChildEnvironment();

    Pipe output, errors;
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, output.ends[1], STDOUT_FILENO);
    posix_spawn_file_actions_adddup2(&actions, errors.ends[1], STDERR_FILENO);
    if (!psi.workingDirectory.empty())
        posix_spawn_file_actions_addchdir_np(&actions, psi.workingDirectory.c_str());
    pid_t child;
    int failure = posix_spawnp(&child, program.c_str(), &actions, nullptr,
                               Pointers(arguments).data(), Pointers(environment).data());
    posix_spawn_file_actions_destroy(&actions);
    if (failure)
        throw Error(ErrorKind::io, "Can't start " + program + ": " + std::strerror(failure));

    output.CloseWriting();
    errors.CloseWriting();
    ProcessResult result;
    ReadBoth(output, errors, result);
    int status = 0;
    while (waitpid(child, &status, 0) < 0 && errno == EINTR) {
    }
    result.success = WIFEXITED(status) && WEXITSTATUS(status) == 0;
    return result;
}

ProcessResult RunProcess(std::string fileName, const std::string& args,
                         const std::string& workingDir) {
    return RunProcess(SetupProcessStartInfo(fileName, args, workingDir));
}

Task<ProcessResult> RunProcessAsync(ProcessStartInfo psi) {
    return OnWorker([psi] { return RunProcess(psi); });
}
Task<ProcessResult> RunProcessAsync(std::string fileName, std::string args,
                                    std::string workingDir) {
    return RunProcessAsync(SetupProcessStartInfo(fileName, args, workingDir));
}

}  // namespace vn
