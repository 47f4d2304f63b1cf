#pragma once
#include "core/application/InjectFromLevel.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"

class ActiveCampaign;
class ITimeService;
class LTEService;
class OffersService;
class TimedOfferHelper;

// Starts the offers of an event: some while it is running, others in the main campaign once it is over.
class LTEOffers : public LivingObject {
public:
    LTEOffers();
    // Ends the offers that follow events, and allows them to start again. A popup that is already queued still appears.
    void ResetAllPostLTEOffers();

private:
    void CheckTimedOffers();
    Task<> TryTriggerPostLTEOffers();

    Inject<ActiveCampaign> _activeCampaign;
    Inject<ITimeService> _timeService;
    Inject<LTEService> _lteService;
    Inject<OffersService> _offers;
    Inject<TimedOfferHelper> _timedOffers;
};
