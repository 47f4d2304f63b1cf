#pragma once
#include "engine/base/scope.h"

class ActiveCampaign;
class ConfigService;
class PlayerLevels;

// Says whether an event ends too soon for buying its cards and elixir, which end with it. Popups ask before they offer
// such things, and GemTill asks again when the player buys.
class LastCall {
public:
    bool IsOver() const;

private:
    Inject<ActiveCampaign> _activeCampaign;
    Inject<ConfigService> _configService;
    Inject<PlayerLevels> _playerLevels;
};
