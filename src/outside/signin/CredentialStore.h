#pragma once
#include "engine/base/scope.h"
#include "engine/data/json.h"

struct ProgramOptions;

// Keeps secrets of this device, such as tokens, in a file that only its user can read. A change is on the disk at once.
class CredentialStore {
public:
    CredentialStore();

    std::string GetString(std::string_view key) const { return _values[key].asText(); }  // empty when there is none
    void SetString(std::string_view key, std::string_view value);
    void DeleteKey(std::string_view key);

private:
    void Save() const;

    Inject<ProgramOptions> _options;
    std::string _folder, _path;
    Json _values;
};
