#pragma once
#include "core/time/ITimeService.h"
#include "engine/scope.h"

// A boost that doubles the damage of all workers for some time.
class IVizeDozidService {
public:
    virtual double DPSMultiplier() const = 0;
    virtual DateTime GetExpireTime() const = 0;  // now while it is not active
    virtual void DisableDizur() = 0;

protected:
    ~IVizeDozidService() = default;
};

// Nothing starts it yet.
class VizeDozidService : public Living, public IVizeDozidService {
public:
    double DPSMultiplier() const override { return 1; }
    DateTime GetExpireTime() const override { return _timeService->Now(); }
    void DisableDizur() override {}

private:
    Inject<ITimeService> _timeService;
};
