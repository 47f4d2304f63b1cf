#include <algorithm>

#include "core/config/ConfigService.h"
#include "core/save/PlayerDataService.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/LevelState.h"
#include "engine/base/error.h"
#include "level/api/LevelLayoutSet.h"

// The level that is being played.

bool PlayerDataService::SetLevelId(const std::string& levelId, int levelIndex) {
    if (ActiveCampaign()->CurrentMainLevelId != levelId) StartNextLevelData(levelId);
    _currentDisplayLevelName = format("{}", levelIndex + 1);
    _currentLevelIndex = levelIndex;
    _currentMainLevelIndex = InLTE ? std::max(MainGameRewardProgressionLevel(), 0) : levelIndex;
    return ActiveCampaign()->FirstTimeLoaded;
}

void PlayerDataService::StartNextLevelData(const std::string& nextLevelId) {
    if (!GetSaveData()) throw Error("Tried to start next level with no existing save data loaded!");
    const Saved<CampaignData> campaign = ActiveCampaign();
    campaign->FirstTimeLoaded = true;
    campaign->CurrentMainLevelId = nextLevelId;
    campaign->StartNewLevelState();
}

void PlayerDataService::MarkCurrentLevelCompleted() { ActiveCampaign()->CurrentLevelState->LevelCompleted = true; }

std::string PlayerDataService::CurrentMainLevelId() {
    return GetSaveData() ? ActiveCampaign()->CurrentMainLevelId : "";
}

int PlayerDataService::MainGameRewardProgressionLevel() {
    const auto* levels = _configService->GetDynamicConfig<LevelLayoutSet>(ConfigService::DEFAULT_ID);
    return levels && GetSaveData()
               ? levels->GetLevelIndexForId(_saveData.PlayerAccountData->MainCampaignData->CurrentMainLevelId)
               : -1;
}
