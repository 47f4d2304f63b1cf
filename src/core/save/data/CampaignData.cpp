#include "core/save/data/CampaignData.h"

#include "core/save/data/BoostSaveData.h"
#include "core/save/data/CardSaveData.h"
#include "core/save/data/InventorySaveData.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/MetaWumbleSaveData.h"
#include "core/save/data/OfferSaveData.h"
#include "core/save/data/RaceSaveData.h"
#include "core/save/data/RefillSaveData.h"
#include "core/save/data/SerializedRewardData.h"
#include "core/save/data/SystemUnlockSaveData.h"
#include "core/save/data/TutorialSaveData.h"
#include "core/save/data/UnseenRewardsSaveData.h"

CampaignData::CampaignData() = default;

void CampaignData::StartNewLevelState() {
    std::vector<SerializedRewardData> owed = std::move(CurrentLevelState->MissingRewardsFromMiniGame);
    CurrentLevelState.reset();
    CurrentLevelState->MissingRewardsFromMiniGame = std::move(owed);
}

template const Type& typeOf<CampaignData>();
