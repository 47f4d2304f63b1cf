#pragma once
#include "core/types/GridVector.h"
#include "engine/base/scope.h"

class BattlePassService;
class CampaignProgress;
class ConfigService;
class IGridStateInfoProvider;
class IPlayerDataService;
class LevelCurrencyFactory;
class ObstacleController;
struct ObstacleDamagedEvent;
struct OfflineWorkStepEvent;
struct RequestLevelObjectVisualsEvent;

// Drops battle pass points when obstacles are damaged, and collects the points that are left in the level when a season
// ends.
class BattlePassPointPickups : public LivingObject {
public:
    BattlePassPointPickups();

private:
    void DivideOfflineWork(const OfflineWorkStepEvent& step);
    void ObstacleDamaged(const ObstacleDamagedEvent& damage);
    void DropPoints(double points, GridVector near);
    void RequestDefaultLevelCurrencyVisualsEvent(const RequestLevelObjectVisualsEvent& request);
    void CollectLevelCurrency();
    double CleanupLevelCurrency();  // removes all point pickups from the level; returns their total

    Inject<BattlePassService> _pass;
    Inject<ConfigService> _configService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<CampaignProgress> _campaignProgress;
    Inject<IGridStateInfoProvider> _gridStateInfoProvider;
    Inject<LevelCurrencyFactory> _levelCurrencyFactory;
    Inject<ObstacleController> _work;
};
