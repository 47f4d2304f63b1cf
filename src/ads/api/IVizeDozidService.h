#pragma once
#include "core/time/DateTime.h"

// The king's visit (Vize Dozid): a temporary boost to the damage of all workers.
class IVizeDozidService {
public:
    virtual bool VizeDozidActive() const = 0;
    virtual double DPSMultiplier() const = 0;
    virtual DateTime GetExpireTime() const = 0;  // returns the current time if the boost is inactive
    virtual void DisableDizur() = 0;

protected:
    ~IVizeDozidService() = default;
};
