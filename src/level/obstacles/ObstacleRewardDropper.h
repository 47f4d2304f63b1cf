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

// Chooses what a broken obstacle leaves on its cell, and drops it there. A precious obstacle pays what its layout
// says; a plain one pays the next entry of the level's list, or gold.
class ObstacleRewardDropper : public LivingObject {
public:
    ObstacleRewardDropper();
    ~ObstacleRewardDropper() override { end(); }

    // Drops the reward and writes it into the report. Returns false, and writes to the log, if the Golden Shovel card
    // has a wrong value.
    bool Drop(const ObstacleInstance& obstacle, const LevelLayout& layout, int plainOnesBefore,
              ObstacleModifiedAnalyticEvent& report);

    // Returns the level's income in this time, with the bonuses for the gold of plain obstacles.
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
