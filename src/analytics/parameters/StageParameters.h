#pragma once
#include <optional>

#include "core/application/InjectFromLevel.h"
#include "engine/data/json.h"

class ActiveCampaign;
class CampaignProgress;
class ConfigService;
class DerizurodoruService;
class DeviceClock;
class IncomeGeneratorFactory;
class IPlayerDataService;
class ITimeService;
class LocalLeaderboardService;
class PlayerCurrencies;
class SubscriptionService;
struct BlossomSummary;

// Makes the parameters by which analytics events describe the level being played, its races and its blossoms. These
// functions can also be called between two levels.
class StageParameters {
public:
    Json GetStageParameters() const;
    Json GetStageSummary() const;

    std::string GetParallelProgressionStatus() const;
    Json GetParallelProgressionSummary() const;
    Json GetParallelProgressionParameters() const;

private:
    void AddFeature(Json& parameters) const;
    int LeaderboardPosition() const;
    std::optional<BlossomSummary> FirstBlossom() const;

    Inject<IPlayerDataService> _playerDataService;
    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<CampaignProgress> _campaignProgress;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<ConfigService> _configService;
    Inject<ITimeService> _timeService;
    Inject<SubscriptionService> _subscriptions;
    Inject<DeviceClock> _deviceClock;
    InjectFromLevel<IncomeGeneratorFactory> _incomeGenerators;
    InjectFromLevel<DerizurodoruService> _blossoms;
    InjectFromLevel<LocalLeaderboardService> _leaderboard;
};
