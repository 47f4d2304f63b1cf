#pragma once
#include <string>

#include "engine/base/task.h"

// Provides the player's id and the server time, both from the backend.
class IBackendSessionInfo {
public:
    virtual std::string GetPlayerId() const = 0;
    virtual Task<int64_t> GetServerTimeTicks() = 0;

protected:
    ~IBackendSessionInfo() = default;
};
