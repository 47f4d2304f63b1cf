#pragma once
#include "engine/base/game.h"
#include "engine/data/fields.h"

// The password that a player has entered to open the debug features. It has to be the one that the remote configuration
// names. Only its digest is kept, so that a save does not give it away.
class DebugPassword {
public:
    DebugPassword() = default;
    DebugPassword(const std::string& password);

    static inline PerGame<std::string> Wanted;  // the password that the remote configuration names
    static inline PerGame<bool> TempDisableDebugCheck = false;
    static bool IsWanted() { return !Wanted->empty(); }
    bool DebugEnabled(bool alwaysCheck) const;

    Json toJson() const;
    bool fromJson(const Json& json);  // older files hold the password itself

private:
    std::string _digest;
};
