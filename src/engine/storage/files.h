#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/result.h"

// These functions handle files and folders. Their errors are sentences that name the file.

Result<std::string> readFile(const std::string& path);

// Atomically replaces the whole file. Even after a power cut, it has either the old content or the new one.
Result<> writeFile(const std::string& path, std::string_view content);

// Returns the target of a symbolic link, even if it does not exist yet. Any other path is returned unchanged.
// `writeFile` replaces the target and keeps the link.
std::string resolveSymlinks(const std::string& path);

bool fileExists(const std::string& path);
Result<> removeFile(const std::string& path);  // succeeds if there is no such file

// Renames a file that must not be used any more, such as a damaged one, so that it can still be examined. Returns its
// new path. Files that were set aside earlier are kept.
Result<std::string> setAside(const std::string& path, std::string_view ending = "damaged");

// Removes all files whose path is this one plus a further extension, such as those renamed by `setAside`.
Result<> removeCopies(const std::string& path);

Result<> makeFolder(const std::string& path);    // also creates missing parent folders
Result<> removeFolder(const std::string& path);  // also removes everything in it

// Returns the names of all files and folders in a folder, sorted; the names of folders end with a slash.
Result<std::vector<std::string>> listFolder(const std::string& path);

// Returns the path of a file whose name is untrusted, for example because it comes from the network. The name may lead
// into subfolders. Fails if it could lead out of `folder`.
Result<std::string> pathInside(const std::string& folder, std::string_view name);

// Creates a temporary folder. The destructor removes it with everything in it.
class TemporaryFolder {
public:
    TemporaryFolder();
    ~TemporaryFolder();
    TemporaryFolder(const TemporaryFolder&) = delete;
    const std::string& path() const { return _path; }

private:
    std::string _path;
};
