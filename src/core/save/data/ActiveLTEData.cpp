#include "core/save/data/ActiveLTEData.h"

#include "core/save/data/AnalyticsSaveData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/PickupData.h"

ActiveLTEData::ActiveLTEData() = default;

double ActiveLTEData::Earned(CurrencyTypes currency) const {
    const auto balance = LTECampaignData->Currencies.find(currency);
    return balance == LTECampaignData->Currencies.end() ? 0 : balance->second;
}

bool ActiveLTEData::HasWorkToSettle(DateTime now) const {
    return LTECampaignData->LastSavedTime < EndDate && EndDate <= now;
}

bool ActiveLTEData::HasPickups() const {
    const LevelState& level = *LTECampaignData->CurrentLevelState;
    return !level.LevelCurrencyData->LevelCurrencyDataList.empty() ||
           !level.LevelChestData->LevelChestsDataList.empty();
}

template const Type& typeOf<ActiveLTEData>();
