#pragma once
#include "engine/base/scope.h"

class ActiveCampaign;
class ConfigService;
class PlayerLevels;

// Says whether an event ends too soon to sell its cards and elixir, which the player loses at the end. Popups ask
// before they offer such things, and GemTill asks again when the player buys.
class LastCall {
public:
    bool IsOver() const;

private:
    Inject<ActiveCampaign> _activeCampaign;
    Inject<ConfigService> _configService;
    Inject<PlayerLevels> _playerLevels;
};
