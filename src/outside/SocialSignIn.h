#pragma once
#include "engine/base/task.h"

// The games account that the player has on this platform.
class ISocialSignIn {
public:
    // Gives a token by which the backend knows the player; empty when it came to none. A silent attempt shows nothing.
    virtual Task<std::string> SignIn(bool silent) = 0;
    virtual std::string PlayerId() const = 0;  // empty while nobody is signed in

protected:
    ~ISocialSignIn() = default;
};
