#include "core/save/data/ActiveLTEData.h"

#include "core/save/data/AnalyticsSaveData.h"
#include "core/save/data/CampaignData.h"

ActiveLTEData::ActiveLTEData() = default;

double ActiveLTEData::Earned(CurrencyTypes currency) const {
    const auto balance = LTECampaignData->Currencies.find(currency);
    return balance == LTECampaignData->Currencies.end() ? 0 : balance->second;
}

template const Type& typeOf<ActiveLTEData>();
