#pragma once
#include "engine/base/task.h"

// The platform's services for games that are connected.
class IOnlineServices {
public:
    std::string ExternalUserId;  // the id by which the services know the player, if it is set before Initialise

    virtual Task<> Initialise(std::string environment) = 0;  // throws an Error if it fails
    virtual std::string AnalyticsUserId() const = 0;
    virtual std::string AdvertisingId() const = 0;  // throws an Error if the device has no such id

protected:
    ~IOnlineServices() = default;
};
