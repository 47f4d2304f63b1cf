#pragma once
#include <string>

#include "engine/base/task.h"

// Who the player is and what time it is, by the backend's word.
class ICloudService {
public:
    virtual std::string GetPlayerId() const = 0;
    virtual Task<int64_t> GetServerTimeTicks() = 0;

protected:
    ~ICloudService() = default;
};
