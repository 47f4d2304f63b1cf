#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/result.h"

// These functions handle files and folders. Their errors are sentences that name the file.

Result<std::string> readFile(const std::string& path);

// Atomically replaces the whole file. Even after a power cut, it has either the old content or the new one.
Result<> writeFile(const std::string& path, std::string_view content);

// Returns the path to which a symbolic link leads, even if there is no file yet; any other path is returned as it is.
// `writeFile` writes there.
std::string resolveSymlinks(const std::string& path);

bool fileExists(const std::string& path);
Result<> removeFile(const std::string& path);  // succeeds if there is no such file

// Renames a damaged file, so that it can still be examined, and returns its new path. Files that were set aside earlier
// are kept.
Result<std::string> setAside(const std::string& path, std::string_view ending = "damaged");

// Removes all files in the same folder that have this file's name and a further ending, such as those set aside.
Result<> removeCopies(const std::string& path);

Result<> makeFolder(const std::string& path);    // also makes the folders above it
Result<> removeFolder(const std::string& path);  // also removes everything in it

// Returns the names of all files and folders in a folder, sorted; the names of folders end with a slash.
Result<std::vector<std::string>> listFolder(const std::string& path);

// Returns the path of a file whose name comes from outside: from the network, a file or a player. The name may lead
// into subfolders, but never out of `folder`.
Result<std::string> pathInside(const std::string& folder, std::string_view name);

// A new folder among the system's temporary files. It is removed at the end, with everything in it.
class TemporaryFolder {
public:
    TemporaryFolder();
    ~TemporaryFolder();
    TemporaryFolder(const TemporaryFolder&) = delete;
    const std::string& path() const { return _path; }

private:
    std::string _path;
};
