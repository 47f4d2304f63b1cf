#pragma once
#include "engine/base/task.h"

// The platform's services for games that are connected.
class IOnlineServices {
public:
    std::string ExternalUserId;  // if set before Initialise, the services know the player by it

    virtual Task<> Initialise(std::string environment) = 0;  // throws what went wrong
    virtual std::string AnalyticsUserId() const = 0;
    virtual std::string AdvertisingId() const = 0;  // throws when the device gives none

protected:
    ~IOnlineServices() = default;
};
