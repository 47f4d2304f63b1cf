#include "engine/storage/files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>

#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/storage/disk.h"

DiskCalls diskCalls{write, fsync, rename, [](int file) { return flock(file, LOCK_EX | LOCK_NB); }};

namespace {

// Owns the descriptor of an open file or folder, and closes it (RAII).
struct Descriptor {
    int number;
    ~Descriptor() {
        if (number >= 0) close(number);
    }
    explicit operator bool() const { return number >= 0; }
};

Failure failure(std::string_view what, const std::string& path) {
    return fail("{} {}: {}", what, path, std::strerror(errno));
}

std::string folderOf(const std::string& path) {
    const size_t slash = path.rfind('/');
    return slash == path.npos ? "." : path.substr(0, slash + 1);
}

bool writeAll(int file, std::string_view content) {
    while (!content.empty()) {
        const ssize_t written = diskCalls.write(file, content.data(), content.size());
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) return false;
        content.remove_prefix(size_t(written));
    }
    return true;
}

}  // namespace

std::string resolveSymlinks(const std::string& path) {
    std::filesystem::path at = path;
    std::error_code none;
    for (int links = 0; links < 40 && std::filesystem::is_symlink(at, none); ++links)
        at = at.parent_path() / std::filesystem::read_symlink(at, none);
    return at;
}

Result<std::string> readFile(const std::string& path) {
    const Descriptor file{open(path.c_str(), O_RDONLY | O_CLOEXEC)};
    struct stat about{};
    if (!file || fstat(file.number, &about) < 0) return failure("Cannot open", path);
    std::string content(size_t(about.st_size) + 1, '\0');  // one extra byte, so that `read` can detect the end
    size_t size = 0;
    while (true) {
        if (size == content.size()) content.resize(size * 2);
        const ssize_t count = read(file.number, content.data() + size, content.size() - size);
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) return failure("Cannot read", path);
        if (count == 0) break;
        size += size_t(count);
    }
    content.resize(size);
    return content;
}

Result<> writeFile(const std::string& name, std::string_view content) {
    const std::string path = resolveSymlinks(name), fresh = path + ".new";
    {
        const Descriptor file{open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0666)};
        if (!file) return failure("Cannot create", fresh);
        if (!writeAll(file.number, content) || diskCalls.flush(file.number) < 0) {
            const Failure why = failure("Cannot write", fresh);
            unlink(fresh.c_str());
            return why;
        }
    }
    if (diskCalls.rename(fresh.c_str(), path.c_str()) < 0) {
        const Failure why = failure("Cannot replace", path);
        unlink(fresh.c_str());
        return why;
    }
    // The rename survives a power cut only if the folder is flushed, too.
    const Descriptor folder{open(folderOf(path).c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)};
    const bool flushed = folder && diskCalls.flush(folder.number) == 0;
    // Some file systems cannot flush folders, and report EINVAL.
    if (!flushed && errno != EINVAL) return failure("Cannot flush the folder of", path);
    return Done();
}

bool fileExists(const std::string& path) { return access(path.c_str(), F_OK) == 0; }

Result<> removeFile(const std::string& path) {
    if (unlink(path.c_str()) < 0 && errno != ENOENT) return failure("Cannot remove", path);
    return Done();
}

Result<std::string> setAside(const std::string& path, std::string_view ending) {
    std::string aside = format("{}.{}", path, ending);
    for (int i = 2; fileExists(aside); ++i) aside = format("{}.{}{}", path, ending, i);
    if (diskCalls.rename(path.c_str(), aside.c_str()) < 0) return failure("Cannot set aside", path);
    return aside;
}

Result<> removeCopies(const std::string& path) {
    const std::string folder = folderOf(path);
    const Result<std::vector<std::string>> names = listFolder(folder);
    if (!names) return Failure{names.error};
    const std::string beginning = path.substr(path.rfind('/') + 1) + ".";
    for (const std::string& name : *names) {
        if (!name.starts_with(beginning)) continue;
        if (Result<> removed = removeFile(folder + "/" + name); !removed) return removed;
    }
    return Done();
}

Result<> makeFolder(const std::string& path) {
    std::error_code error;
    std::filesystem::create_directories(path, error);
    if (error) return fail("Cannot create the folder {}: {}", path, error.message());
    return Done();
}

Result<> removeFolder(const std::string& path) {
    std::error_code error;
    std::filesystem::remove_all(path, error);
    if (error) return fail("Cannot remove the folder {}: {}", path, error.message());
    return Done();
}

Result<std::vector<std::string>> listFolder(const std::string& path) {
    std::error_code error;
    std::vector<std::string> names;
    for (std::filesystem::directory_iterator at(path, error), end; !error && at != end; at.increment(error)) {
        std::error_code unknown;
        names.push_back(at->path().filename().string() + (at->is_directory(unknown) ? "/" : ""));
    }
    if (error) return fail("Cannot read the folder {}: {}", path, error.message());
    std::sort(names.begin(), names.end());
    return names;
}

Result<std::string> pathInside(const std::string& folder, std::string_view name) {
    bool inside = !name.empty() && name[0] != '/' && name.find('\0') == name.npos;
    for (std::string_view rest = name; inside && !rest.empty();) {
        const size_t length = std::min(rest.find('/'), rest.size());
        inside = rest.substr(0, length) != "..";
        rest.remove_prefix(std::min(length + 1, rest.size()));
    }
    if (!inside) return fail("\"{}\" is no file name within {}", name, folder);
    return folder + (folder.ends_with('/') ? "" : "/") + std::string(name);
}

TemporaryFolder::TemporaryFolder() {
    std::error_code error;
    _path = (std::filesystem::temp_directory_path(error) / "tollmark-XXXXXX").string();
    if (error || !mkdtemp(_path.data())) throw Error("Cannot create the temporary folder {}", _path);
}

TemporaryFolder::~TemporaryFolder() {
    if (const Result<> removed = removeFolder(_path); !removed) logWarning("{}", removed.error);
}
