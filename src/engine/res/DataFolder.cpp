/*
 * Claims one folder for the run and keeps its path for the whole process. The constructor makes
 * the folder, checks that its files can be read, takes the lock and only then sets current, which
 * Path hands out; the destructor lets go of it all. As current is shared, only one DataFolder
 * should live at a time.
 */
#include "engine/res/DataFolder.h"

#include <fcntl.h>
#include <pwd.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <stdexcept>
#include <thread>

namespace fs = std::filesystem;

namespace {
fs::path current;

[[noreturn]] void Refuse(const fs::path& folder, const std::string& reason) {
    throw std::runtime_error("the folder " + folder.string() + " can't be used: " + reason);
}

// What can't be read would be taken for missing and written over, and it may hold the only key to a
// guest's account.
void CheckReadable(const fs::path& folder) {
    std::error_code error;
    for (const fs::directory_entry& entry : fs::directory_iterator(folder, error)) {
        if (entry.is_directory(error))
            continue;
        // O_NONBLOCK keeps a named pipe from holding up the start until something writes to it.
        int file = ::open(entry.path().c_str(), O_RDONLY | O_NONBLOCK | O_CLOEXEC);
        if (file < 0 && errno != ENOENT)
            Refuse(folder, entry.path().filename().string() +
                               " can't be read. If the game was once "
                               "run as root, give the files back to "
                               "yourself with \"sudo chown\"");
        ::close(file);
    }
}

int Lock(const fs::path& folder) {
    // O_CLOEXEC closes the file in programs started later, which would otherwise go on holding the
    // lock.
    int file = ::open((folder / "game.lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (file < 0)
        Refuse(folder, std::strerror(errno));
    // A game that was killed while it started its server leaves the lock to that for a moment.
    for (int tries = 0; tries < 50; ++tries) {
        // LOCK_NB returns at once; 50 tries 10 ms apart wait about half a second.
        if (::flock(file, LOCK_EX | LOCK_NB) == 0)
            return file;
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    ::close(file);
    throw std::runtime_error("Brannic is already running with the progress in " + folder.string() +
                             "; close that game, or give this one a folder of its own with --data");
}
}  // namespace

DataFolder::DataFolder(const fs::path& path) : temporary(path.empty()) {
    fs::path folder = temporary ? MakeTemporary() : fs::absolute(path);
    std::error_code error;
    // True only if the folder is new, so one that was there keeps its permissions.
    if (fs::create_directories(folder, error))
        fs::permissions(folder, fs::perms::owner_all, error);
    if (error)
        Refuse(folder, error.message());
    CheckReadable(folder);
    // After CheckReadable: a constructor that throws runs no destructor, and the lock would stay
    // held.
    lock = Lock(folder);
    current = folder;
}

DataFolder::~DataFolder() {
    std::error_code error;
    if (temporary)
        fs::remove_all(current, error);
    ::close(lock);
    current.clear();
}

const fs::path& DataFolder::Path() { return current; }

fs::path DataFolder::OfTheUser() {
    const char* data = std::getenv("XDG_DATA_HOME");
    // A relative XDG_DATA_HOME is passed over like a missing one.
    return (data && *data == '/' ? fs::path(data) : Home() / ".local/share") / "brannic";
}

fs::path DataFolder::Home() {
    if (const char* home = std::getenv("HOME"); home && *home)
        return home;
    if (const passwd* account = ::getpwuid(::geteuid()); account && *account->pw_dir)
        return account->pw_dir;
    throw std::runtime_error("this account has no home; name a folder with --data");
}

fs::path DataFolder::MakeTemporary() {
    // mkdtemp writes its choice over the six X in name itself and makes the folder for its owner
    // alone.
    std::string name = fs::temp_directory_path() / "brannic-XXXXXX";
    if (!::mkdtemp(name.data()))
        Refuse(name, std::strerror(errno));
    return name;
}
