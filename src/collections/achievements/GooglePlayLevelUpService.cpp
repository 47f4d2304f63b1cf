#include "collections/achievements/GooglePlayLevelUpService.h"

#include <algorithm>
#include <climits>

#include "backend/api/RemoteConfigMessages.h"
#include "collections/achievements/AchievementBanner.h"
#include "collections/api/MetaWumbleMessages.h"
#include "collections/api/PetOutfitMessages.h"
#include "core/config/ConfigService.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/CardSaveData.h"
#include "core/save/data/MetaWumbleSaveData.h"
#include "core/save/data/PetOutfitSaveData.h"
#include "core/text/NumberText.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "core/unlocks/SystemsUpdatedEvent.h"
#include "engine/base/log.h"
#include "engine/scene/prefab.h"
#include "level/api/DareDiriMessages.h"
#include "level/api/LevelLayoutSet.h"
#include "level/api/LevelMessages.h"
#include "level/api/ObstacleMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/obstacles/ObstacleFactory.h"
#include "outside/GamesPlatform.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/StatMessages.h"

GooglePlayLevelUpService::GooglePlayLevelUpService()
    : _settings(_configService->GetGlobalConfig<GooglePlayLevelUpServiceSettings>()) {
    on([this](const GetSaveDataEvent& message) { _cards = message.GetSaveData<AllCardSaveData>(); });
    const auto countCollections = [this] {
        CountWumbles();
        CountOutfits();
    };
    on([countCollections](const SaveDataLoadedEvent&) { countCollections(); });
    on([countCollections](const PetOutfitsUpdatedEvent&) { countCollections(); });
    on([this](const MetaWumblesUpdatedEvent&) { CountWumbles(); });
    on([this](const SystemsUpdatedEvent&) { CountOutfits(); });
    on([this](const CardStatesUpdatedEvent&) { CountCards(); });
    on([this](const DareDiriExplodedOnTargetEvent&) { Increment(AchievementKinds::UseDareDiris); });
    on([this](const GrantChestEvent& chest) {
        if (chest.CollectionMethod == ChestCollectionMethodTypes::FromGround &&
            Reports(StatEventKinds::ChestsCollected))
            _backend.SetStatEvent("ground_chest_collected", {{"chest_type_index", int(chest.ChestType)}});
    });
    on(&GooglePlayLevelUpService::OnLevelLoaded);
    on(&GooglePlayLevelUpService::OnWorkerSpawned);
    on(&GooglePlayLevelUpService::OnWorkersMerged);
    on(&GooglePlayLevelUpService::OnObstacleDestroyed);

    on([this](const RemoteConfigLoadedEvent&) { Register(); });
    on(_platform->OnUnlocked, &GooglePlayLevelUpService::ShowBanner);
    Register();
    run(InitializeAsync());
}

void GooglePlayLevelUpService::Register() {
    std::vector<PlatformAchievement> all;
    for (const LevelUpAchievement& each : _settings.achievements)
        all.push_back({each.achievementID, each.title, _settings.LookOf(each.kind).description, each.stepCount});
    _platform->Register(std::move(all));
}

Task<> GooglePlayLevelUpService::InitializeAsync() {
    co_await until([this] { return _platform->IsAuthenticated(); });
    _backend.SetReady();
    const std::vector<PlatformAchievement> registered = co_await _platform->LoadAchievements();
    logInfo("Loaded {} achievements!", registered.size());
    for (const LevelUpAchievement& each : _settings.achievements) {
        if (!std::ranges::count(registered, each.achievementID, &PlatformAchievement::Id))
            logError("Achievement {} not found on backend!", each.achievementID);
    }
    for (const PlatformAchievement& remote : registered) {
        if (const LevelUpAchievement* configured = _settings.Find(remote.Id))
            Validate(*configured, remote);
        else
            logError("Achievement {} not found in local config!", remote.Id);
    }
}

void GooglePlayLevelUpService::Validate(const LevelUpAchievement& achievement, const PlatformAchievement& remote) {
    if (remote.IsIncremental() && remote.TotalSteps != achievement.stepCount) {
        logError("Invalid step count for achievement {} Found {} but expected {}", remote.Id, remote.TotalSteps,
                 achievement.stepCount);
    }
    CurrentStep(achievement) = remote.CurrentSteps;
    logInfo("Loaded existing stepped achievement {} with {}/{} steps", remote.Id, remote.CurrentSteps,
            remote.TotalSteps);
}

void GooglePlayLevelUpService::ShowBanner(const PlatformAchievement& unlocked) {
    const LevelUpAchievement* achievement = _settings.Find(unlocked.Id);
    if (!achievement) return;
    if (!_banner) _banner = spawn("widgets/collections/AchievementBanner", *_scope).get<AchievementBanner>();
    _banner->Show({.Title = LocID(unlocked.Title),
                   .Description = {LocID(unlocked.Description), {ToNormalSeparatorString(unlocked.TotalSteps)}},
                   .Icon = _settings.LookOf(achievement->kind).icon});
}

void GooglePlayLevelUpService::OnLevelLoaded(const LevelLoadedEvent& level) {
    if (level.IsLTE) return;
    const auto& levels = _configService->NeedDynamicConfig<LevelLayoutSet>(ConfigService::DEFAULT_ID);
    if (const auto campaign = _playerDataService->MainSection<CampaignData>())
        SetCount(AchievementKinds::CompleteTowns, levels.GetLevelIndexForId(campaign->CurrentMainLevelId));
    if (Reports(StatEventKinds::LevelComplete))
        _backend.SetStatEvent("progressUpdate", {{"currentProgress", levels.GetLevelIndexForId(level.LevelId)}});
}

void GooglePlayLevelUpService::OnWorkerSpawned(const WorkerSpawnedEvent& worker) {
    if (!worker.Despawning && worker.WorkerType != WorkerTypes::PetWumble) Increment(AchievementKinds::CreateDavuridu);
    if (Reports(StatEventKinds::WumbleCreated))
        _backend.SetStatEvent("wumble_created", {{"level", worker.WorkerLevel}, {"from_merge", false}});
}

void GooglePlayLevelUpService::OnWorkersMerged(const WorkersMergedEvent& merge) {
    Increment(AchievementKinds::MergeDavuridus);
    if (Reports(StatEventKinds::WumbleCreated))
        _backend.SetStatEvent("wumble_created", {{"level", merge.upgradedWorkerLevelIndex}, {"from_merge", true}});
    if (Reports(StatEventKinds::WumbleMerged))
        _backend.SetStatEvent("wumble_merged", {{"wumble_level", merge.upgradedWorkerLevelIndex}});
}

void GooglePlayLevelUpService::OnObstacleDestroyed(const ObstacleDestroyedEvent& obstacle) {
    if (obstacle.IsLoad) return;
    Increment(AchievementKinds::DestroyObstacles);
    if (!Reports(StatEventKinds::ObstacleDestroyed) || !_obstacleFactory) return;
    if (const ObstacleInstance* broken =
            _obstacleFactory->TryGetAtPositionIncludingDestroyedObstacles(obstacle.idPos)) {
        const int damage = int(std::min<double>(broken->MaxHealth, INT_MAX));
        _backend.SetStatEvent("obstacle_destroyed",
                              {{"total_damage", damage}, {"obstacle_level", broken->LevelIndex()}});
    }
}

void GooglePlayLevelUpService::CountCards() {
    if (!_cards) return;
    const auto isHeld = [](const auto& card) { return card->CardLevel > 1 || card->CardAmount > 0; };
    SetCount(AchievementKinds::UniqueCards, std::ranges::count_if(_cards->CardSaveDataList, isHeld));
}

void GooglePlayLevelUpService::CountWumbles() {
    const auto wumbles = _playerDataService->MainSection<AllMetaWumbleSaveData>();
    if (!wumbles) return;
    const auto isHeld = [](const auto& wumble) { return wumble->Level > 0 || wumble->Amount > 0; };
    SetCount(AchievementKinds::UnlockMetaWumbles, std::ranges::count_if(wumbles->SaveDataList, isHeld));
}

void GooglePlayLevelUpService::CountOutfits() {
    const auto wardrobe = _playerDataService->Section<PetOutfitSaveData>();
    if (!wardrobe || !_systemUnlockingService) return;
    if (!_systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::PetOutfits)) return;
    int64_t count = 0;
    for (const auto& group : wardrobe->UnlockedOutfits) count += std::ssize(group->Outfits);
    SetCount(AchievementKinds::UnlockVudOdudalets, count);
}

void GooglePlayLevelUpService::Increment(AchievementKinds kind) {
    for (const LevelUpAchievement& each : _settings.achievements) {
        if (each.kind == kind) _backend.IncrementAchievement(each.achievementID, 1);
    }
}

void GooglePlayLevelUpService::SetCount(AchievementKinds kind, int64_t count) {
    for (const LevelUpAchievement& each : _settings.achievements) {
        const int steps = int(std::min<int64_t>(count, each.stepCount));
        if (each.kind != kind || steps <= CurrentStep(each)) continue;
        _backend.SetAchievement(each.achievementID, steps, each.stepCount);
        CurrentStep(each) = steps;
    }
}

bool GooglePlayLevelUpService::Reports(StatEventKinds kind) const {
    return std::ranges::count(_settings.statEvents, kind);
}
