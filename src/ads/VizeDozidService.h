#pragma once
#include "core/time/ITimeService.h"
#include "engine/scope.h"
#include "level/MiningGameMessages.h"

// A boost that doubles the damage of all workers for some time.
class IVizeDozidService {
public:
    virtual bool VizeDozidActive() const = 0;
    virtual double DPSMultiplier() const = 0;
    virtual DateTime GetExpireTime() const = 0;  // now while it is not active
    virtual void DisableDizur() = 0;

protected:
    ~IVizeDozidService() = default;
};

// Nothing starts it yet. A save may say that it runs: then the time away passes unseen.
class VizeDozidService : public Living, public IVizeDozidService {
public:
    VizeDozidService() {
        on([](const UIShowVizeDozidCatchupSequenceEvent& sequence) { sequence.OnFinished(); });
    }
    bool VizeDozidActive() const override { return false; }
    double DPSMultiplier() const override { return 1; }
    DateTime GetExpireTime() const override { return _timeService->Now(); }
    void DisableDizur() override {}

private:
    Inject<ITimeService> _timeService;
};
