#pragma once
#include "engine/base/scope.h"

class ActiveCampaign;
class CampaignProgress;
class ConfigService;

// Says whether an event ends too soon to sell its cards and elixir, which the player loses at the end. Popups ask
// before they offer such things, and GemPaymentCheck asks again when the player buys.
class EventSalesDeadline {
public:
    bool HasPassed() const;

private:
    Inject<ActiveCampaign> _activeCampaign;
    Inject<ConfigService> _configService;
    Inject<CampaignProgress> _campaignProgress;
};
