#pragma once
#include "engine/base/scope.h"
#include "engine/data/json.h"

struct ProgramOptions;

// Stores this device's secrets, such as tokens, in a file that only the user can read. Changes are saved immediately.
class CredentialStore {
public:
    CredentialStore();

    std::string GetString(std::string_view key) const { return _values[key].asText(); }  // empty for an unknown key
    void SetString(std::string_view key, std::string_view value);
    void DeleteKey(std::string_view key);

private:
    void Save() const;

    Inject<ProgramOptions> _options;
    std::string _folder, _path;
    Json _values;
};
