#pragma once
#include "engine/base/game.h"
#include "engine/data/fields.h"

// The password that a player has entered to unlock the debug features. It must match the one in the remote config. Only
// its hash is stored, so that a save does not reveal it.
class DebugPassword {
public:
    DebugPassword() = default;
    DebugPassword(const std::string& password);

    static inline PerGame<std::string> Wanted;  // the password in the remote config
    static inline PerGame<bool> TempDisableDebugCheck = false;
    static bool IsWanted() { return !Wanted->empty(); }
    bool DebugEnabled(bool alwaysCheck) const;

    Json toJson() const;
    bool fromJson(const Json& json);  // older saves contain the password itself

private:
    std::string _digest;
};
