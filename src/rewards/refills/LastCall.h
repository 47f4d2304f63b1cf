#pragma once
#include "engine/base/scope.h"

class ActiveCampaign;
class ConfigService;
class PlayerLevels;

// An event's cards and elixir end with it, so in its last minutes gems would buy nothing that is of use. Whoever offers
// such things asks here, and GemTill again at the tap.
class LastCall {
public:
    bool IsOver() const;

private:
    Inject<ActiveCampaign> _activeCampaign;
    Inject<ConfigService> _configService;
    Inject<PlayerLevels> _playerLevels;
};
