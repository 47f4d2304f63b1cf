#include "core/save/data/ActiveLTEData.h"

#include <algorithm>

#include "core/save/data/AnalyticsSaveData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/DerizurodoruLevelData.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/PickupData.h"
#include "core/save/data/WorkforceData.h"

ActiveLTEData::ActiveLTEData() = default;

double ActiveLTEData::Earned(CurrencyTypes currency) const {
    const auto balance = LTECampaignData->Currencies.find(currency);
    return balance == LTECampaignData->Currencies.end() ? 0 : balance->second;
}

bool ActiveLTEData::HasWorkToSettle(DateTime now) const {
    const WorkforceData& crew = *LTECampaignData->CurrentLevelState->WorkforceData;
    const auto digs = [](const auto& worker) { return worker->TargetPos.has_value(); };
    return LTECampaignData->LastSavedTime < EndDate && EndDate <= now &&
           (std::ranges::any_of(crew.WorkerDataList, digs) || std::ranges::any_of(crew.PetWumbleDataList, digs));
}

bool ActiveLTEData::HasPickups() const {
    const LevelState& level = *LTECampaignData->CurrentLevelState;
    return !level.LevelCurrencyData->LevelCurrencyDataList.empty() ||
           !level.LevelChestData->LevelChestsDataList.empty() ||
           std::ranges::any_of(level.DerizurodoruLevelData->Instances,
                               [](const auto& blossom) { return blossom->ChestStage.has_value(); });
}

template const Type& typeOf<ActiveLTEData>();
