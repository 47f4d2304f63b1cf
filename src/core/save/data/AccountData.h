#pragma once
#include <map>
#include <optional>

#include "core/save/data/Record.h"
#include "core/types/CurrencyTypes.h"
#include "core/types/GameStateTypes.h"

class Preferences;

// All that one player has. It only names its sections. `struct` tells a section's type from the member of the same
// name.
struct AccountData {
    AccountData();
    Record<struct SaveVersion> SaveVersion;
    Record<struct AnalyticsSaveDataStruct> AnalyticsSaveData;  // of the main campaign
    std::map<CurrencyTypes, double> Currencies;                // gems and battle-pass points
    bool HasRemovedAds = false;
    std::map<std::string, std::vector<int>> AllAdVarientsShown;  // by offer, the levels (from 1) that showed it
    std::optional<std::map<std::string, int>> StoredTimeSkips;   // of players from before there was an inventory
    Record<struct CampaignData> MainCampaignData;
    Saved<struct ActiveLTEData> ActiveLTEData;  // none before the first event
    Record<struct BattlePassSaveData> BattlePassSaveData;
    Saved<struct RollingLTEStartData> RollingStartData;
    Record<struct StoreSaveData> StoreData;
    Record<struct AdsSaveData> AdsData;
    bool WasLastInLTE = false;
    Record<struct IAPSaveData> IAPData;
    Record<struct ScheduledOfferSaveData> ScheduledOfferSaveData;
    Record<struct CohortingTrackingSaveData> CohortingTrackingSaveData;
    bool PreviouslyEnteredAnyLTE = false;
    bool IsFirstTimeEnteringLTE = false;
    std::vector<MiniGameTypes> HasEnteredMiniGameBefore;
    Record<struct LTEReminderSaveData> LTEReminderSaveData;
    Record<struct PetOutfitSaveData> PetOutfitSaveData;
    Record<struct UISaveData> UISaveData;
    Record<class DebugPassword> DebugPassword;
    std::vector<std::string> AllSeenLTEShowCases;  // by event
    std::vector<std::string> AllRecordedABTests;
    std::string GrantedGift, AppliedBackFill;  // their digests, until the backend has erased them
    Saved<struct LaterClock> LaterClock;       // only after the clock has gone back
    FIELDS(SaveVersion, AnalyticsSaveData, Currencies, HasRemovedAds, AllAdVarientsShown, StoredTimeSkips,
           MainCampaignData, ActiveLTEData, BattlePassSaveData, RollingStartData, StoreData, AdsData, WasLastInLTE,
           "Spiral", IAPData, ScheduledOfferSaveData, CohortingTrackingSaveData, PreviouslyEnteredAnyLTE,
           IsFirstTimeEnteringLTE, HasEnteredMiniGameBefore, LTEReminderSaveData, PetOutfitSaveData, "U", UISaveData,
           "Z", DebugPassword, "ZZ", AllSeenLTEShowCases, AllRecordedABTests, GrantedGift, AppliedBackFill, LaterClock)

    // The event's when the player is in one, else the main campaign's.
    Saved<struct CampaignData> GetActiveCampaignData(bool lteActive) const;

    // Testers can say otherwise in the preferences.
    bool AdFreeState(const Preferences& preferences) const;
    static constexpr const char *DebugAdRemoveKey = "DebugAdRemoveKey", *DebugWatchAdKey = "DebugWatchAdKey";
};
extern template const Type& typeOf<AccountData>();  // compiled once, as it takes long
