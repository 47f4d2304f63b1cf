#pragma once
#include "engine/base/task.h"

// What the platform offers to games that are connected.
class IOnlineServices {
public:
    virtual Task<> Initialise(std::string environment) = 0;  // throws what went wrong

protected:
    ~IOnlineServices() = default;
};
