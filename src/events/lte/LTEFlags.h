#pragma once
#include <vector>

#include "engine/base/scope.h"
#include "events/api/ILTEFlags.h"

class ConfigService;
class IPlayerDataService;
class LTEService;

class LTEFlags : public Living, public ILTEFlags {
public:
    std::vector<int> GetFlagsOfLevels() const;
    int GetAllFlagsInCampaign() const;
    int GetTotalFlagInLevel() const override;
    int GetTotalFlagsInPreviousLevels() const override;

private:
    Inject<ConfigService> _configService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<LTEService> _lteService;
};
