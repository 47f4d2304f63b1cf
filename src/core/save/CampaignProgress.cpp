#include "core/save/CampaignProgress.h"

#include <algorithm>

#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/IncomeGeneratorData.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/ObstacleSetData.h"
#include "core/time/ITimeService.h"
#include "engine/base/error.h"
#include "level/api/LevelLayoutSet.h"

bool CampaignProgress::SetLevelId(const std::string& levelId, int levelIndex) {
    if (_playerDataService->Section<CampaignData>()->CurrentMainLevelId != levelId) StartNextLevelData(levelId);
    _currentDisplayLevelName = format("{}", levelIndex + 1);
    _currentLevelIndex = levelIndex;
    _currentMainLevelIndex = _activeCampaign->IsEvent() ? std::max(MainGameRewardProgressionLevel(), 0) : levelIndex;
    const auto* levels = _activeCampaign->IsEvent() ? _configService->GetDynamicConfig<LevelLayoutSet>() : nullptr;
    _openedOnEarlierLevels = levels ? levels->CountBuildingsAndGatesBefore(levelIndex) : 0;
    return _playerDataService->Section<CampaignData>()->FirstTimeLoaded;
}

void CampaignProgress::StartNextLevelData(const std::string& nextLevelId) {
    if (!_playerDataService->GetSaveData()) throw Error("Tried to start next level with no existing save data loaded!");
    const Saved<CampaignData> campaign = _playerDataService->Section<CampaignData>();
    campaign->FirstTimeLoaded = true;
    campaign->CurrentMainLevelId = nextLevelId;
    campaign->StartNewLevelState();
}

void CampaignProgress::MarkCurrentLevelCompleted() { _playerDataService->Section<LevelState>()->LevelCompleted = true; }

std::string CampaignProgress::CurrentMainLevelId() const {
    return _playerDataService->GetSaveData() ? _playerDataService->Section<CampaignData>()->CurrentMainLevelId : "";
}

bool CampaignProgress::IsInLastLevel() const {
    return _configService->NeedDynamicConfig<LevelLayoutSet>().IsLastLevel(CurrentMainLevelId());
}

DateTime CampaignProgress::LastMomentUntil(DateTime now) const {
    return _activeCampaign->IsEvent() ? std::min(now, _playerDataService->Section<ActiveLTEData>()->EndDate) : now;
}

bool CampaignProgress::IsEventOver(TimeSpan soon) const {
    return _activeCampaign->IsEvent() &&
           _playerDataService->Section<ActiveLTEData>()->EndDate <= _timeService->Now() + soon;
}

static int BuildingsAndGatesOpenedOn(const LevelState& level) {
    const auto isOpened = [](const Record<IncomeGeneratorData>& building) {
        return building->LevelIndex >= 0 && building->IdPos != IncomeGeneratorData::StarterIdPos;
    };
    return int(std::ranges::count_if(level.AllIncomeGeneratorData->IncomeGeneratorDataList, isOpened) +
               std::ssize(level.GateData->AllActivatedGates));
}

int CampaignProgress::CurrentRewardProgressionLevel() const {
    if (!_activeCampaign->IsEvent()) return _currentLevelIndex;
    return _openedOnEarlierLevels + BuildingsAndGatesOpenedOn(*_playerDataService->Section<LevelState>());
}

int CampaignProgress::CurrentRewardProgressionIncrementedLevel() const {
    return CurrentRewardProgressionLevel() + _activeCampaign->IsEvent();
}

int CampaignProgress::MainGameRewardProgressionLevel() const {
    const auto* levels = _configService->GetDynamicConfig<LevelLayoutSet>(ConfigService::DEFAULT_ID);
    return levels && _playerDataService->GetSaveData()
               ? levels->GetSavedLevelIndex(_playerDataService->MainSection<CampaignData>()->CurrentMainLevelId)
               : -1;
}
