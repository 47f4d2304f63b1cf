#include "core/maker/EnvironmentSettings.h"

#include <map>

#include "engine/base/log.h"
#include "engine/data/content.h"
#include "engine/storage/files.h"

namespace {

struct BuildEnvironmentValue {
    std::string key, value;
    FIELDS(key, value)
};

struct BuildEnvironmentDescription {
    std::string name;
    std::vector<BuildEnvironmentValue> variables;
    FIELDS(name, variables)
};

struct Environment {
    bool loaded = false;
    std::string name;
    std::map<std::string, std::string, std::less<>> data;
};

}  // namespace

static PerGame<Environment> environment;

static Result<Json> ReadDescription(const std::string& path) {
    const Result<std::string> text = readFile(path);
    if (!text) return fail("{}", text.error);
    Json json;
    std::string error = "expected an object";
    if (!Json::parse(*text, json, error) || !json.isObject()) return fail("{}: {}", path, error);
    return json;
}

bool EnvironmentSettings::EnsureInstance() {
    Environment& current = environment;
    if (current.loaded) return true;
    std::string problem;
    const std::string path = ContentFiles::find("settings/core/EnvironmentSettings", ".json", problem);
    if (path.empty()) {
        logError("[EnvironmentSettings] Failed to find the build resource file");
        return false;
    }
    const Result<Json> json = ReadDescription(path);
    if (!json) {
        logError("[EnvironmentSettings] Failed to parse the build resource file. ERROR: {}", json.error);
        return false;
    }
    BuildEnvironmentDescription description;
    fromJson(description, *json, {path});  // errors are logged, and the valid fields are still used
    current.loaded = true;
    current.name = description.name;
    for (const auto& [key, value] : description.variables) {
        const auto [place, isNew] = current.data.try_emplace(key);
        if (!isNew) {
            logWarning(
                "[EnvironmentSettings] Duplicate variable value under the key '{}'. The previous value of '{}' will be "
                "replaced with '{}'",
                key, place->second, value);
        }
        place->second = value;
    }
    logInfo("[EnvironmentSettings] Initialised for environment '{}'", current.name);
    return true;
}

std::string EnvironmentSettings::Name() { return EnsureInstance() ? environment->name : ""; }

const std::string* EnvironmentSettings::Find(std::string_view name) {
    if (!EnsureInstance()) return nullptr;
    const auto found = environment->data.find(name);
    return found == environment->data.end() ? nullptr : &found->second;
}
