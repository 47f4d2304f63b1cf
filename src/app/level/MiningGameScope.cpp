#include "abilities/AbilityInstaller.h"
#include "ads/AdsInstaller.h"
#include "app/level/LevelCompletion.h"
#include "app/level/LevelSetup.h"
#include "app/level/LevelSimulatorAdapter.h"
#include "app/level/LevelStartRewardGranter.h"
#include "app/level/MiningGameService.h"
#include "app/level/OfflineProgressService.h"
#include "collections/outfits/PetOutfitsService.h"
#include "collections/wumbles/ActiveMetaWumbleSpawner.h"
#include "collections/wumbles/MagicObstacleActivation.h"
#include "collections/wumbles/MetaWumblePresenceService.h"
#include "collections/wumbles/MetaWumbleService.h"
#include "core/config/ConfigService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "debug/DebugInitializer.h"
#include "debug/autoplayer/TollmarkAutoPlayerService.h"
#include "engine/base/error.h"
#include "engine/scene/prefab.h"
#include "events/EventsInstaller.h"
#include "level/boxes/BoxFactory.h"
#include "level/buildings/IncomeGeneratorController.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/darediris/DareDiriController.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/derizurodorus/DerizurodoruInstaller.h"
#include "level/gates/CheckPointStatService.h"
#include "level/gates/FogService.h"
#include "level/gates/GateController.h"
#include "level/gates/GateFactory.h"
#include "level/gates/NextLevelCameraFlight.h"
#include "level/grid/LevelGridState.h"
#include "level/launcher/BonusBoxController.h"
#include "level/launcher/BonusBoxRewardLimits.h"
#include "level/launcher/SpawnerController.h"
#include "level/launcher/SpawnerFactory.h"
#include "level/layout/LevelBuilder.h"
#include "level/layout/LevelKit.h"
#include "level/layout/LevelObjectFactory.h"
#include "level/markers/CrewVisibilityKeeper.h"
#include "level/markers/MovableMarkersResolutionHandler.h"
#include "level/markers/PlacementHighlightController.h"
#include "level/obstacles/MetaObstacleFactory.h"
#include "level/obstacles/ObstacleController.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/obstacles/ObstacleInteractionController.h"
#include "level/obstacles/ObstacleRewardDropper.h"
#include "level/obstacles/ObstacleTimeSkipPreviewController.h"
#include "level/paths/AStarPathfinder.h"
#include "level/paths/LevelDistribution.h"
#include "level/pet/PetWumbleActivation.h"
#include "level/pet/PetWumbleController.h"
#include "level/pet/PetWumbleFactory.h"
#include "level/pickups/HiddenPickupHints.h"
#include "level/pickups/LevelChestController.h"
#include "level/pickups/LevelChestFactory.h"
#include "level/pickups/LevelCurrencyController.h"
#include "level/pickups/LevelCurrencyFactory.h"
#include "level/pickups/LevelTreatBoxFactory.h"
#include "level/rewards/ConsumeTimeSkipProcessor.h"
#include "level/rewards/LevelInfoForWheel.h"
#include "level/workers/Crew.h"
#include "level/workers/WorkerAutoPlacement.h"
#include "level/workers/WorkerController.h"
#include "level/workers/WorkerFactory.h"
#include "level/workers/WorkerMergeResolutionHandler.h"
#include "presentation/assets/AssetReference.h"
#include "presentation/worldui/WorldUITrackingFactory.h"
#include "rewards/RewardsInstaller.h"
#include "rewards/cards/TreatBoxService.h"
#include "rewards/granting/RewardGrantingService.h"
#include "rewards/inventory/ConsumableService.h"
#include "rewards/prices/GemPrices.h"
#include "rewards/refills/FreeChestFactory.h"
#include "rewards/refills/StoreService.h"
#include "rewards/wheel/RewardWheelService.h"
#include "shop/offers/OffersInstaller.h"
#include "shop/web/XsollaService.h"
#include "tutorial/FTUEService.h"

namespace {
struct GlobalMiningGameSettings : AssetObject {
    AssetReference LevelKit;  // the prefab with the LevelKit component, shared by all levels
};
}  // namespace

CONTENT(GlobalMiningGameSettings, LevelKit)

// Eager services are created in this order before the level starts; only those added by scope.install may be created
// earlier. They receive messages in order of creation. So when the save is loaded, a service's dependencies are
// restored before the service itself: first the grid, then income buildings, workers, obstacles, the map of all cells,
// and gates. Register a service after those that it needs.
void MiningGameService::BuildScope(Scope& scope) {
    const auto& settings = scope.get<ConfigService>().GetGlobalConfig<GlobalMiningGameSettings>();
    auto* kit = spawn(settings.LevelKit.Address, scope).get<LevelKit>();
    if (!kit) throw Error("GlobalMiningGameSettings: '{}' has no LevelKit", settings.LevelKit.Address);
    scope.existing(*kit);
    scope.keepOrder();

    // Abilities, collections, rewards, the shop, events and the tutorial.

    InstallAbilities(scope);
    scope.eager<SystemUnlockingService>();
    scope.eager<MetaWumbleService, IMetaWumbleInfo, IMetaWumbleBadges>();
    InstallRewards(scope);
    scope.eager<PetOutfitsService, IPetOutfits>();
    scope.eager<TreatBoxService>();
    scope.eager<FreeChestFactory>();
    scope.eager<StoreService>();
    scope.service<GemPrices>();
    scope.eager<CheckPointStatService>();
    scope.install(InstallAds);
    scope.install(InstallOffers);
    scope.install(InstallEvents);
    scope.eager<FTUEService, IFTUEService>();

    // The level's objects: the grid, buildings, workers, obstacles, gates, pickups and boxes.

    scope.eager<WorldUITrackingFactory>();
    scope.eager<LevelGridState, IGridStateInfoProvider>();
    scope.eager<LevelObjectFactory>();
    scope.eager<IncomeGeneratorFactory, IIncomeGeneratorInfoProvider, IIncomeGeneratorUnlockInfoProvider,
                IBuildingCardUsage>();
    scope.eager<WorkerFactory, IBoughtWorkerLevel, Many<IWorkerInfoProviderBase>>();
    scope.eager<PetWumbleFactory, Many<IWorkerInfoProviderBase>>();
    scope.eager<Crew>();
    scope.eager<WorkerMergeResolutionHandler>();
    scope.eager<ObstacleFactory, ITargetInfoProvider>();
    scope.eager<LevelDistribution, ILevelDistribution>();
    scope.eager<AStarPathfinder, IPathfinder>();
    scope.eager<MetaObstacleFactory>();
    scope.eager<GateFactory>();
    scope.eager<GateController>();
    scope.eager<FogService>();
    scope.eager<NextLevelCameraFlight>();
    scope.eager<DareDirisFactory>();
    scope.eager<LevelCurrencyFactory>();
    scope.eager<LevelChestFactory>();
    scope.eager<LevelTreatBoxFactory>();
    scope.eager<BoxFactory>();
    scope.eager<SpawnerFactory>();
    scope.eager<LevelBuilder>();

    // Services that run the gameplay, and those that start and end the level.

    scope.eager<MiningRewardGrantingService, IRewardGrantingService>();
    scope.eager<ConsumeTimeSkipProcessor, Many<IConsumableProcessor>>();
    scope.eager<ConsumableService>();
    scope.eager<XsollaService>();
    scope.eager<LevelInfoForWheel, ILevelInfoForWheel>();
    scope.eager<RewardWheelService>();
    scope.eager<MovableMarkersResolutionHandler>();
    scope.eager<PlacementHighlightController>();
    scope.eager<IncomeGeneratorController, Many<IDecisionPointTimeProvider>>();
    scope.eager<WorkerController>();
    scope.eager<PetWumbleController>();
    scope.eager<PetWumbleActivation>();
    scope.eager<WorkerAutoPlacement>();
    scope.eager<DareDiriController>();
    scope.eager<ObstacleController, Many<IDecisionPointTimeProvider>>();
    scope.eager<ObstacleInteractionController>();
    scope.eager<CrewVisibilityKeeper>();
    scope.eager<ObstacleTimeSkipPreviewController>();
    scope.eager<ObstacleRewardDropper>();
    scope.eager<LevelCurrencyController>();
    scope.eager<LevelChestController>();
    scope.eager<HiddenPickupHints>();
    InstallBattlePass(scope);
    scope.eager<BonusBoxRewardLimits>();
    scope.eager<SpawnerController>();
    scope.eager<BonusBoxController>();
    InstallDerizurodorus(scope);
    scope.eager<MetaWumblePresenceService, IMetaWumblePresenceService>();
    scope.eager<MagicObstacleActivation>();
    scope.eager<ActiveMetaWumbleSpawner>();
    scope.eager<LevelSimulatorAdapter, ISimulatable>();
    scope.eager<LevelStartRewardGranter>();
    scope.eager<LevelSetup>();
    scope.eager<OfflineProgressService>();
    scope.eager<LevelCompletion>();
    scope.eager<MiningGameService>();
    scope.eager<TollmarkAutoPlayerService>();
    scope.eager<MiningGameDebugInitializer>();
}
