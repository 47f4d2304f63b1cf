#include "level/derizurodorus/DerizurodoruService.h"

#include <algorithm>
#include <utility>

#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveHolds.h"
#include "core/text/DurationText.h"
#include "core/time/GameStateMessages.h"
#include "core/time/ITimeService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "level/api/ActivationMessages.h"
#include "level/api/DerizurodoruMessages.h"
#include "level/api/LevelMessages.h"
#include "level/api/ObstacleMessages.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/obstacles/ObstacleController.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/paths/IPathfinder.h"
#include "presentation/input/GameStateService.h"

std::string BlossomSummary::ToString() const {
    return format("{} ({})", Location.ToString(), Expired ? "EXPIRED" : GetFormattedTimeFromTicks(Duration.Ticks));
}

static void AnnounceExpiry(const DerizurodoruInstance& blossom, bool openImmediately) {
    publish(DerizurodoruExpiredEvent{blossom.Location, blossom.StartTime, blossom.Duration, openImmediately});
}

DerizurodoruService::DerizurodoruService() : _settings(_configService->NeedDynamicConfig<DerizurodoruSettings>()) {
    on([this](const GetSaveDataEvent& sections) { _levelData = sections.GetSaveData<DerizurodoruLevelData>(); });
    on([this](const SaveDataLoadedEvent&) { SetupInitialState(); });
    on([this](const ActivationFromUiEvent& activation) {
        if (_levelData && activation.ObjectType == ActivationObjectTypes::Checkpoint)
            _levelData->DestroyedObstacles = 0;
    });
    on(&DerizurodoruService::ObstacleDestroyedCallback);
    on([this](const GameStateUpdatedEvent& change) {
        if (change.PreviousGameState == GameStateTypes::TimeSkipLerp) LetNewcomersBloom();
    });
    on([this](const RequestPositionOfInterestEvent& request) {
        if (Find(request.Pos))
            publish(RequestedPositionOfInterestEvent{_settings.SystemPriority, "DerizurodoruService"});
    });
}

void DerizurodoruService::Start() { _timeService->AddBatchTick(callback(&DerizurodoruService::Tick)); }

bool DerizurodoruService::IsEnabled() const {
    return _settings.IsEnabled && _systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::Derizurodorus);
}

Saved<DerizurodoruInstance> DerizurodoruService::Find(GridVector cell) const {
    if (!_levelData) return {};
    for (const Saved<DerizurodoruInstance>& blossom : _levelData->Instances) {
        if (blossom->Location == cell) return blossom;
    }
    return {};
}

std::optional<BlossomSummary> DerizurodoruService::TryGetBlossomSummary(GridVector cell) const {
    const auto blossom = Find(cell);
    return blossom ? std::optional(BlossomSummary{*blossom}) : std::nullopt;
}

std::optional<TimeSpan> DerizurodoruService::TryGetRemainingTime(GridVector cell) const {
    const auto blossom = Find(cell);
    return blossom ? std::optional(blossom->EndTime() - _timeService->Now()) : std::nullopt;
}

bool DerizurodoruService::IsClaimable(GridVector cell) const {
    const auto blossom = Find(cell);
    return blossom && !blossom->Expired && _grid->IsGridPositionAccessible(cell);
}

bool DerizurodoruService::IsWilted(GridVector cell) const {
    const auto blossom = Find(cell);
    return blossom && blossom->Expired;
}

void DerizurodoruService::SetupInitialState() {
    if (!_levelData)
        throw Error("[DerizurodoruService] Processing save data loaded, but there is no save data to process");
    std::erase_if(_levelData->Instances, [this](const auto& blossom) {
        if (_obstacleFactory->TryGetAtPosition(blossom->Location)) return false;
        logWarning("A derizurodoru at {} doesnt have a obstacle at that position", blossom->Location.ToString());
        return true;  // it could never be claimed
    });
    for (const auto& blossom : _levelData->Instances) {
        // Saves from earlier versions may contain blossoms with a duration of zero or of several weeks.
        if (blossom->Duration.Ticks <= 0 || blossom->Duration > TimeSpan::FromHours(_settings.LongestInHours)) {
            blossom->Duration = _settings.TimeOfBloom(blossom->Duration.TotalSeconds());
            blossom->StartTime = _timeService->Now();
            // The blossom is already shown in the level, so its timer has to be updated.
            publish(DerizurodoruRestartEvent{blossom->Location, blossom->StartTime, blossom->Duration});
        }
        // The blossom may have expired too early because the clock was ahead.
        if (_timeService->Now() < blossom->EndTime()) blossom->Expired = false;
        NoteReached(*blossom);
    }
    if (!IsEnabled()) return;
    for (int i = 0; i < Count(); ++i) {
        if (const auto& blossom = *_levelData->Instances[size_t(i)]; blossom.Expired && !blossom.WasOffered)
            AnnounceExpiry(blossom, false);
    }
    if (!AtBlossomLimit()) SpawnIfDue();
}

void DerizurodoruService::ObstacleDestroyedCallback(const ObstacleDestroyedEvent& destroyed) {
    if (destroyed.IsLoad) return;
    // The obstacle may have run out of health just before the blossom spawned on it. The obstacle then still breaks,
    // which counts as reaching the blossom.
    if (Find(destroyed.idPos)) {
        TryCompleteBlossom(destroyed.idPos, true);
        return;
    }
    CheckForExpiredBlossoms(_work->TimeOfWork());
    if (!_levelData || AtBlossomLimit() || !IsEnabled()) return;
    if (destroyed.idPos.z < _grid->CurrentBasePositionZ() || destroyed.idPos.z > _grid->MaxOccupiedZ()) return;
    const ObstacleInstance* obstacle = _obstacleFactory->TryGetAtPositionIncludingDestroyedObstacles(destroyed.idPos);
    if (!obstacle)
        return logError("[DerizurodoruService] Failed to find the obstacle at position '{}'",
                        destroyed.idPos.ToString());
    const ObstacleRewardTypes type = obstacle->RewardType;
    if (obstacle->OccupyingGridPositions().size() > 1) return;
    if (!DerizurodoruSettings::IsInMask(_settings.SupportedDestroyObstacleRewardsMask, type)) return;
    ++_levelData->DestroyedObstacles;
    SpawnIfDue();
}

void DerizurodoruService::SpawnIfDue() {
    if (!_levelData->SpawnSettings) GenerateSpawnSettings();
    const auto& next = _levelData->SpawnSettings;
    if (!next || _levelData->DestroyedObstacles < next->SpawnAfterDestroying) return;
    const auto spawn = TryGetSpawnOption();
    if (spawn && !TrySpawnBlossom(*spawn))
        logError("[DerizurodoruService] Received a valid spawn for a blossom, but was unable to create it");
}

const DerizurodoruService::LevelSettingsData* DerizurodoruService::NeedLevelSettings() const {
    const LevelSettingsData* level = _settings.ForLevelIndex(_campaignProgress->CurrentLevelIndex());
    if (!level) {
        logError(
            "[DerizurodoruService] Unable to generate settings that will be used for spawn testing. Are you missing "
            "level coverage?");
    }
    return level;
}

void DerizurodoruService::GenerateSpawnSettings() {
    const LevelSettingsData* level = NeedLevelSettings();
    if (!level) return;
    _levelData->DestroyedObstacles = 0;
    _levelData->SpawnSettings = SpawnSettings{level->SpawnAfterDestroying.Draw(), level->SpawnDistance.Draw()};
}

bool DerizurodoruService::IsTargetAroundPosition(GridVector cell) const {
    return _levelData && std::ranges::any_of(_levelData->Instances, [cell](const auto& blossom) {
               return (blossom->Location - cell).sqrMagnitude() <= 2;
           });
}

bool DerizurodoruService::IsPositionValidSpawn(GridVector cell) const {
    if (!_pathfinder->IsPositionValid(cell) || IsTargetAroundPosition(cell)) return false;
    const ObstacleInstance* obstacle = _obstacleFactory->TryGetAtPosition(cell);
    if (!obstacle || obstacle->OccupyingGridPositions().size() > 1) return false;
    const ObstacleRewardTypes type = obstacle->RewardType;
    if (!DerizurodoruSettings::IsInMask(_settings.SupportedTargetObstacleRewardsMask, type)) return false;
    const auto rival = ask<RequestedPositionOfInterestEvent>(RequestPositionOfInterestEvent{cell});
    return !rival || _settings.SystemPriority > rival->Priority;
}

std::optional<BlossomSpawnData> DerizurodoruService::TryGetSpawnOption() {
    if (!_levelData || AtBlossomLimit() || _levelData->ClaimCounter >= _settings.ClaimLimit) return {};
    const LevelSettingsData* level = NeedLevelSettings();
    if (!level || !_levelData->SpawnSettings) return {};
    try {
        return _placeFinder.Choose(_settings, *level, _levelData->SpawnSettings->SpawnDistance,
                                   [this](GridVector cell) { return IsPositionValidSpawn(cell); });
    } catch (const std::exception& error) {
        logException(error, "DerizurodoruService");
        return {};
    }
}

bool DerizurodoruService::TrySpawnBlossom(const BlossomSpawnData& spawn) {
    if (!_obstacleFactory->TryGetAtPosition(spawn.Location) || !_levelData || Find(spawn.Location)) return false;
    const DerizurodoruInstance blossom{spawn.Location, _timeService->Now(), spawn.Duration};
    _levelData->Instances.emplace_back(DerizurodoruInstance(blossom));
    if (_gameState->CurrentGameState() == GameStateTypes::TimeSkipLerp) _newcomers.push_back(blossom.Location);
    GenerateSpawnSettings();
    publish(DerizurodoruSpawnedEvent{blossom.Location, blossom.StartTime, blossom.Duration, spawn.EstimatedDuration});
    publish(SaveGameEvent());
    return true;
}

void DerizurodoruService::Tick() {
    if (!_levelData) return;
    const DateTime now = _timeService->Now();
    if (now >= _levelData->SpawnCooldown) {
        _levelData->ClaimCounter = 0;
        _levelData->SpawnCooldown = now + TimeSpan::FromHours(_settings.ResetClaimLimitInHours);
        publish(SaveGameEvent());
    }
    CheckForExpiredBlossoms(now);
}

void DerizurodoruService::NoteReached(DerizurodoruInstance& blossom) const {
    if (!blossom.ChestStage && IsClaimable(blossom.Location))
        blossom.ChestStage = _campaignProgress->CurrentRewardProgressionLevel();
}

// Blossoms that the workers reached in time do not expire.
void DerizurodoruService::CheckForExpiredBlossoms(DateTime now) {
    for (int i = 0; i < Count(); ++i) {
        DerizurodoruInstance& blossom = *_levelData->Instances[size_t(i)];
        if (blossom.Expired || blossom.ChestStage) continue;
        if (std::ranges::count(_newcomers, blossom.Location)) continue;
        if (blossom.EndTime() <= now) {
            blossom.Expired = true;
            AnnounceExpiry(blossom, false);
        } else {
            NoteReached(blossom);
        }
    }
}

// Starts the timers of blossoms that spawned during a time skip.
void DerizurodoruService::LetNewcomersBloom() {
    for (const GridVector cell : std::exchange(_newcomers, {}))
        if (const auto blossom = Find(cell)) blossom->StartTime = _timeService->Now();
}

std::optional<TimeSpan> DerizurodoruService::TryRestartBlossom(GridVector cell) {
    const auto blossom = Find(cell);
    if (!blossom) return {};
    blossom->Expired = blossom->WasOffered = false;
    ++blossom->ExtensionCount;
    blossom->StartTime = _timeService->Now();
    publish(DerizurodoruRestartEvent{cell, blossom->StartTime, blossom->Duration});
    publish(SaveGameEvent());
    return blossom->Duration;
}

void DerizurodoruService::NoteOffered(GridVector cell) {
    const auto blossom = Find(cell);
    if (!blossom) return;
    blossom->WasOffered = true;
    publish(SaveGameEvent{.Source = "BlossomOffered"});
}

bool DerizurodoruService::TryCompleteBlossom(GridVector cell, bool allowRemoval) {
    const auto blossom = Find(cell);
    if (!blossom) return false;
    if (blossom->Expired && !allowRemoval) {
        AnnounceExpiry(*blossom, true);
        return false;
    }
    const SaveTransaction save("TryCompleteBlossom");  // saves the removal, the chest and the broken obstacle together
    publish(DerizurodoruRemovedEvent{cell, blossom->Expired, blossom->StartTime, blossom->Duration});
    std::erase_if(_levelData->Instances, [cell](const auto& each) { return each->Location == cell; });
    ++_levelData->ClaimCounter;
    return true;
}
