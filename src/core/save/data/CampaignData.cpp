#include "core/save/data/CampaignData.h"

void CampaignData::StartNewLevelState() {
    std::vector<SerializedRewardData> owed = std::move(CurrentLevelState->MissingRewardsFromMiniGame);
    CurrentLevelState.reset();
    CurrentLevelState->MissingRewardsFromMiniGame = std::move(owed);
}

template const Type& typeOf<CampaignData>();
