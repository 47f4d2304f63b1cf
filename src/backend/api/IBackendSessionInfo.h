#pragma once
#include <string>

#include "engine/base/task.h"

// Tells the player's id and the time, as the backend gives them.
class IBackendSessionInfo {
public:
    virtual std::string GetPlayerId() const = 0;
    virtual Task<int64_t> GetServerTimeTicks() = 0;

protected:
    ~IBackendSessionInfo() = default;
};
