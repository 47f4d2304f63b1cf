#pragma once
#include <vector>

#include "engine/base/scope.h"
#include "events/api/ILTEFlagTotals.h"

class CampaignProgress;
class ConfigService;
class LTEService;

class LTEFlagTotals : public LivingObject, public ILTEFlagTotals {
public:
    std::vector<int> GetFlagsOfLevels() const;
    int GetAllFlagsInCampaign() const;
    int GetTotalFlagInLevel() const override;
    int GetTotalFlagsInPreviousLevels() const override;

private:
    Inject<ConfigService> _configService;
    Inject<CampaignProgress> _campaignProgress;
    Inject<LTEService> _lteService;
};
