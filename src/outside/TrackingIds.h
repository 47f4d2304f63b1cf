#pragma once
#include "engine/base/task.h"

// Gives the ids by which the analytics and the advertisers know the player.
class ITrackingIds {
public:
    std::string ExternalUserId;  // the id that AnalyticsUserId returns, if it is set before Initialise

    virtual Task<> Initialise(std::string environment) = 0;  // throws an Error if it fails
    virtual std::string AnalyticsUserId() const = 0;
    virtual std::string AdvertisingId() const = 0;  // throws an Error if the device has no such id

protected:
    ~ITrackingIds() = default;
};
