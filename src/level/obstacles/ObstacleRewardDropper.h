#pragma once
#include <optional>

#include "engine/base/scope.h"
#include "level/api/ObstacleMessages.h"

class ActiveCampaign;
class CampaignProgress;
class CheckPointStatService;
class ConfigService;
class ICardInfo;
class IPlayerDataService;
class ObstacleInstance;
class TreatBoxService;
struct BasicObstacleReward;
struct LevelLayout;
struct ObstacleRewardSettings;

// Chooses the reward of a broken obstacle, and drops it on the obstacle's cell. Plain obstacles drop the next reward
// from the level's list, or gold if there is none. Special obstacles drop their own type of reward.
class ObstacleRewardDropper : public LivingObject {
public:
    ObstacleRewardDropper();
    ~ObstacleRewardDropper() override { end(); }

    // Drops the reward and adds it to the analytics report. Logs an error and returns false if the value of the Golden
    // Shovel card is invalid.
    bool Drop(const ObstacleInstance& obstacle, const LevelLayout& layout, int plainOnesBefore,
              ObstacleModifiedAnalyticEvent& report);

    // Returns the gold that the level earns in this time, including bonuses for gold from plain obstacles.
    double GetGoldInSeconds(float seconds) const;

private:
    std::optional<BasicObstacleReward> Choose(const ObstacleInstance& obstacle, const LevelLayout& layout,
                                              int plainOnesBefore);
    BasicObstacleReward Roll(const BasicObstacleReward& entry, int stage) const;
    bool GoldenShovelFindsChest(const BasicObstacleReward& entry);
    bool AreGemsDoubled() const;
    const ObstacleRewardSettings& Settings() const;

    Inject<Scope> _scope;
    Inject<ConfigService> _configService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<CampaignProgress> _campaignProgress;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<ICardInfo> _cardInfo;
    Inject<TreatBoxService> _treatBoxService;
    Inject<CheckPointStatService> _checkPointStatService;
    double _currentTotalIncomePerSecond = 0;
};
