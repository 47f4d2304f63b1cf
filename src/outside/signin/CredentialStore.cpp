#include "outside/signin/CredentialStore.h"

#include <sys/stat.h>

#include "engine/base/log.h"
#include "engine/platform/options.h"
#include "engine/storage/files.h"

CredentialStore::CredentialStore() : _folder(_options->data + "/credentials"), _path(_folder + "/credentials.json") {
    if (!fileExists(_path)) return;
    const Result<std::string> text = readFile(_path);
    std::string problem;  // not logged, because it may quote the file, which contains secrets
    if (!text || !Json::parse(*text, _values, problem)) logWarning("{} cannot be read; it begins anew", _path);
}

void CredentialStore::SetString(std::string_view key, std::string_view value) {
    if (GetString(key) == value) return;
    _values.set(key, value);
    Save();
}

void CredentialStore::DeleteKey(std::string_view key) {
    if (_values.remove(key)) Save();
}

void CredentialStore::Save() const {
    // Restrict access to the folder first. Otherwise others could open the new file before its permissions are set.
    Result<> saved = makeFolder(_folder);
    chmod(_folder.c_str(), S_IRWXU);
    if (saved) saved = writeFile(_path, _values.write());
    chmod(_path.c_str(), S_IRUSR | S_IWUSR);
    if (!saved) logError("{}", saved.error);
}
