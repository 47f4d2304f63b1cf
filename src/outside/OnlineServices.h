#pragma once
#include "engine/base/task.h"

// What the platform offers to games that are connected.
class IOnlineServices {
public:
    std::string ExternalUserId;  // if it is set before they start, they know the player by it

    virtual Task<> Initialise(std::string environment) = 0;  // throws what went wrong
    virtual std::string AnalyticsUserId() const = 0;
    virtual std::string AdvertisingId() const = 0;  // throws when the device gives none

protected:
    ~IOnlineServices() = default;
};
