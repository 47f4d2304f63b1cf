#include "core/save/data/AccountData.h"

#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/AnalyticsSaveData.h"
#include "core/save/data/BattlePassSaveData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/ClockRollbackSaveData.h"
#include "core/save/data/CohortingTrackingSaveData.h"
#include "core/save/data/DebugPassword.h"
#include "core/save/data/IAPSaveData.h"
#include "core/save/data/OfferSaveData.h"
#include "core/save/data/PetOutfitSaveData.h"
#include "core/save/data/RefillSaveData.h"
#include "core/save/data/SaveVersion.h"
#include "core/save/data/UISaveData.h"
#include "engine/storage/preferences.h"

AccountData::AccountData() = default;

Saved<CampaignData> AccountData::GetActiveCampaignData(bool lteActive) const {
    if (lteActive && ActiveLTEData) return ActiveLTEData->LTECampaignData;
    return MainCampaignData;
}

bool AccountData::AdFreeState(const Preferences& preferences) const {
    for (const char* key : {DebugAdRemoveKey, DebugWatchAdKey}) {
        if (preferences.has(key)) return preferences.getInt(key) == 1;
    }
    return HasRemovedAds || Contains(IAPData->StatusFlags, IAPStatusFlags::AdFreeByGift);
}

template const Type& typeOf<AccountData>();
