#include "engine/storage/data_folder.h"

#include <fcntl.h>
#include <pwd.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <chrono>
#include <cstdlib>
#include <cstring>
#include <thread>

#include "engine/base/log.h"
#include "engine/storage/disk.h"
#include "engine/storage/files.h"

std::string userDataFolder(const std::string& program) {
    const char* data = std::getenv("XDG_DATA_HOME");
    if (data && data[0] == '/') return std::string(data) + "/" + program;  // XDG says to ignore relative paths
    const char* home = std::getenv("HOME");
    if (!home || !*home) {
        const passwd* user = getpwuid(getuid());
        home = user ? user->pw_dir : "";
    }
    return std::string(home) + "/.local/share/" + program;
}

DataFolder::~DataFolder() {
    if (_lock >= 0) close(_lock);
}

static bool lockWithin(double seconds, int file) {
    using Clock = std::chrono::steady_clock;
    const auto end = Clock::now() + std::chrono::duration<double>(seconds);
    while (diskCalls.lock(file) < 0) {
        if (errno != EWOULDBLOCK || Clock::now() >= end) return false;
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
    }
    return true;
}

static std::string lockIn(const std::string& folder) { return folder + "/lock"; }

bool DataFolder::isThere() const {
    struct stat about{};
    const bool isRemoved = fstat(_lock, &about) == 0 && about.st_nlink == 0;
    return !isRemoved && (stat(lockIn(_path).c_str(), &about) == 0 || errno != ENOENT);
}

Result<> DataFolder::open(const std::string& path, double patience) {
    struct stat about{};
    const bool isNew = stat(path.c_str(), &about) != 0;
    if (Result<> made = makeFolder(path); !made) return made;
    // Other users may not look into a new folder, because its files reveal who the player is and what they bought. A
    // folder that the player made keeps its permissions.
    if (isNew) chmod(path.c_str(), S_IRWXU);
    // The system releases the lock when the process ends, even after a crash, so players are not locked out.
    const int lock = ::open(lockIn(path).c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0666);
    if (lock < 0) return fail("Cannot write to the folder {}: {}", path, std::strerror(errno));
    if (!lockWithin(patience, lock)) {
        if (errno == EWOULDBLOCK) {
            close(lock);
            return fail("The game is already running with the data in {}", path);
        }
        // Some network drives do not support locks. There, it is up to the player not to start the game twice.
        logWarning("Cannot lock the folder {}: {}. Do not start the game twice!", path, std::strerror(errno));
    }
    if (_lock >= 0) close(_lock);
    _lock = lock;
    _path = path;
    return Done();
}
