#include <algorithm>

#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/PlayerDataService.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/IncomeGeneratorData.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/ObstacleSetData.h"
#include "engine/base/error.h"
#include "level/api/LevelLayoutSet.h"

// The level that is being played.

bool PlayerDataService::IsInLTE() const { return _activeCampaign->IsEvent(); }

bool PlayerDataService::SetLevelId(const std::string& levelId, int levelIndex) {
    if (Campaign()->CurrentMainLevelId != levelId) StartNextLevelData(levelId);
    _currentDisplayLevelName = format("{}", levelIndex + 1);
    _currentLevelIndex = levelIndex;
    _currentMainLevelIndex = IsInLTE() ? std::max(MainGameRewardProgressionLevel(), 0) : levelIndex;
    const auto* levels = IsInLTE() ? _configService->GetDynamicConfig<LevelLayoutSet>() : nullptr;
    _openedOnEarlierLevels = levels ? levels->CountBuildingsAndGatesBefore(levelIndex) : 0;
    return Campaign()->FirstTimeLoaded;
}

void PlayerDataService::StartNextLevelData(const std::string& nextLevelId) {
    if (!GetSaveData()) throw Error("Tried to start next level with no existing save data loaded!");
    const Saved<CampaignData> campaign = Campaign();
    campaign->FirstTimeLoaded = true;
    campaign->CurrentMainLevelId = nextLevelId;
    campaign->StartNewLevelState();
}

void PlayerDataService::MarkCurrentLevelCompleted() { Campaign()->CurrentLevelState->LevelCompleted = true; }

std::string PlayerDataService::CurrentMainLevelId() { return GetSaveData() ? Campaign()->CurrentMainLevelId : ""; }

static int BuildingsAndGatesOpenedOn(const LevelState& level) {
    const auto isOpened = [](const Record<IncomeGeneratorData>& building) {
        return building->LevelIndex >= 0 && building->IdPos != IncomeGeneratorData::StarterIdPos;
    };
    return int(std::ranges::count_if(level.AllIncomeGeneratorData->IncomeGeneratorDataList, isOpened) +
               std::ssize(level.GateData->AllActivatedGates));
}

int PlayerDataService::CurrentRewardProgressionLevel() const {
    if (!IsInLTE()) return _currentLevelIndex;
    return _openedOnEarlierLevels + BuildingsAndGatesOpenedOn(*Campaign()->CurrentLevelState);
}

int PlayerDataService::MainGameRewardProgressionLevel() {
    const auto* levels = _configService->GetDynamicConfig<LevelLayoutSet>(ConfigService::DEFAULT_ID);
    return levels && GetSaveData()
               ? levels->GetLevelIndexForId(_saveData.PlayerAccountData->MainCampaignData->CurrentMainLevelId)
               : -1;
}
