#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/result.h"

// Files and folders. What fails says so in a sentence that names the file.

Result<std::string> readFile(const std::string& path);

// Replaces the whole file. Whatever happens meanwhile, a power cut too, it then holds the old content or the new.
Result<> writeFile(const std::string& path, std::string_view content);

// Where a link leads, also when there is no file yet; any other path as it is. Whoever writes to a link writes there.
std::string behindLinks(const std::string& path);

bool fileExists(const std::string& path);
Result<> removeFile(const std::string& path);  // one that is not there counts as removed

// Renames a damaged file, so that it can still be looked at, and gives its new path. No earlier one is lost.
Result<std::string> setAside(const std::string& path, std::string_view ending = "damaged");

// Removes what was set aside of a file, or kept beside it under its name and an ending.
Result<> removeCopies(const std::string& path);

Result<> makeFolder(const std::string& path);    // with its parents
Result<> removeFolder(const std::string& path);  // with all that is in it

// The names of what lies in a folder, sorted; those of folders end with a slash.
Result<std::vector<std::string>> listFolder(const std::string& path);

// The path of a file whose name comes from outside: from the network, a file or a player. The name may lead into
// subfolders, but never out of `folder`.
Result<std::string> pathInside(const std::string& folder, std::string_view name);

// A folder of its own among the system's temporary files, removed at the end with all that is in it.
class TemporaryFolder {
public:
    TemporaryFolder();
    ~TemporaryFolder();
    TemporaryFolder(const TemporaryFolder&) = delete;
    const std::string& path() const { return _path; }

private:
    std::string _path;
};
