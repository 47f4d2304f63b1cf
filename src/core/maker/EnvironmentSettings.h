#pragma once
#include "core/maker/ValueText.h"

// The build environment and its variables, read on first use from content/settings/core/EnvironmentSettings.json:
//
//     {"name": "production", "variables": [{"key": "ServerDelay", "value": "0.5"}]}
class EnvironmentSettings {
public:
    static bool EnsureInstance();  // reads the file on first use; if that fails, logs an error and returns false
    static std::string Name();     // empty if the file cannot be read
    static bool HasVariable(std::string_view name) { return Find(name); }

    // Returns the default if the variable is missing or cannot be parsed as a T.
    template <class T>
    static T GetVariable(std::string_view name, T defaultValue = {}) {
        T value;
        TryGetVariable(name, value, defaultValue);
        return value;
    }
    template <class T>
    static bool TryGetVariable(std::string_view name, T& output, std::type_identity_t<T> defaultValue = {}) {
        const std::string* text = Find(name);
        if (text && ParseValue(*text, output)) return true;
        output = defaultValue;
        return false;
    }

private:
    static const std::string* Find(std::string_view name);
};
