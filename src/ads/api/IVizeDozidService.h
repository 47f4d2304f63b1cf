#pragma once
#include "core/time/DateTime.h"

// A boost that doubles the damage of all workers for some time.
class IVizeDozidService {
public:
    virtual bool VizeDozidActive() const = 0;
    virtual double DPSMultiplier() const = 0;
    virtual DateTime GetExpireTime() const = 0;  // returns the present time while the boost is not active
    virtual void DisableDizur() = 0;

protected:
    ~IVizeDozidService() = default;
};
