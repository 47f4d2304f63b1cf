#pragma once
#include "ads/api/IVizeDozidService.h"
#include "core/time/ITimeService.h"
#include "engine/base/scope.h"
#include "level/api/MiningGameMessages.h"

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
