#include "core/save/data/AccountData.h"

#include "engine/storage/preferences.h"

Saved<CampaignData> AccountData::GetActiveCampaignData(bool lteActive) const {
    if (lteActive && ActiveLTEData) return ActiveLTEData->LTECampaignData;
    return MainCampaignData;
}

Saved<AnalyticsSaveDataStruct> AccountData::GetAnalyticData(bool lteActive) const {
    return lteActive && ActiveLTEData ? ActiveLTEData->AnalyticsSaveData : AnalyticsSaveData;
}

bool AccountData::AdFreeState(const Preferences& preferences) const {
    for (const char* key : {DebugAdRemoveKey, DebugWatchAdKey}) {
        if (preferences.has(key)) return preferences.getInt(key) == 1;
    }
    return HasRemovedAds;
}

bool AccountData::DebugEnabled(bool alwaysCheck) const {
    if (!alwaysCheck && TempDisableDebugCheck) return false;
    return IsDebugAvailable() && DebugPassword.Matches(*DebugValue);
}

template const Type& typeOf<AccountData>();
