/*
 * Makes the data folder and keeps an flock on a file in it for as long as the Folder lives, so a
 * second server on the same folder ends with an error. The players' log lies in the same folder.
 */
#include "server/store/Folder.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cstring>
#include <fstream>
#include <thread>

#include "core/Error.h"
#include "engine/base/Log.h"

namespace fs = std::filesystem;

namespace server {
namespace {
constexpr uintmax_t fullLog = 16 << 20;

// The server of a game that was killed a moment ago may still be on its way out.
bool TakeLock(int file) {
    // 200 tries with 10 ms between them: about two seconds of waiting before the lock counts as
    // taken.
    for (int tries = 0; tries < 200; ++tries) {
        if (::flock(file, LOCK_EX | LOCK_NB) == 0)
            return true;
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    return false;
}
}  // namespace

Folder::Folder(fs::path where) : path(std::move(where)) {
    std::error_code error;
    // True only when the folder was newly made, so the permissions of one that already existed
    // stay as they are.
    if (fs::create_directories(path, error))
        fs::permissions(path, fs::perms::owner_all, error);
    else if (error)
        throw Error(ErrorKind::io, path.string() + " can't be made: " + error.message());
    lock = ::open((path / "server.lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (lock < 0)
        throw Error(ErrorKind::io, path.string() + " can't be used: " + std::strerror(errno));
    // The destructor doesn't run when a constructor throws, so the descriptor has to be closed
    // here.
    if (!TakeLock(lock)) {
        ::close(lock);
        throw Error(ErrorKind::io, "another server is using " + path.string() +
                                       "; end it, or choose another folder with --data");
    }
}

Folder::~Folder() { ::close(lock); }

void Folder::AppendToPlayerLog(std::string_view lines) const {
    fs::path file = path / "players.log";
    std::error_code error;
    // A missing log makes file_size set the error, which skips the renaming.
    if (uintmax_t size = fs::file_size(file, error); !error && size > fullLog)
        fs::rename(file, path / "players.log.old", error);
    if (!(std::ofstream(file, std::ios::app) << lines << std::flush))
        Log::Warning(file.string() + " can't be written; these rows are lost");
}

}  // namespace server
