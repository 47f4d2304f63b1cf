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

// Builds the analytics parameters that describe the current level, its races and its blossoms. The functions can also
// be called while no level is loaded.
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
