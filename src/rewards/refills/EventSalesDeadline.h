#pragma once
#include "engine/base/scope.h"

class ActiveCampaign;
class CampaignProgress;
class ConfigService;

// Checks whether it is too late in an event to sell items that the player loses when the event ends, such as cards and
// elixir. Use this class before offering them; GemPaymentCheck checks again when the player pays.
class EventSalesDeadline {
public:
    bool HasPassed() const;

private:
    Inject<ActiveCampaign> _activeCampaign;
    Inject<ConfigService> _configService;
    Inject<CampaignProgress> _campaignProgress;
};
