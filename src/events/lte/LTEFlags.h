#pragma once
#include <vector>

#include "engine/base/scope.h"
#include "events/api/ILTEFlags.h"

class ConfigService;
class LTEService;
class PlayerLevels;

class LTEFlags : public Living, public ILTEFlags {
public:
    std::vector<int> GetFlagsOfLevels() const;
    int GetAllFlagsInCampaign() const;
    int GetTotalFlagInLevel() const override;
    int GetTotalFlagsInPreviousLevels() const override;

private:
    Inject<ConfigService> _configService;
    Inject<PlayerLevels> _playerLevels;
    Inject<LTEService> _lteService;
};
