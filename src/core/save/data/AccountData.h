#pragma once
#include <map>
#include <optional>

#include "core/save/data/Record.h"
#include "core/types/CurrencyTypes.h"
#include "core/types/GameStateTypes.h"

class Preferences;

// All that one player has. The sections are only declared here: include the header of a section to use it. `struct`
// tells a section's type from the member of the same name.
struct AccountData {
    AccountData();
    Record<struct SaveVersion> SaveVersion;
    Record<struct AnalyticsSaveDataStruct> AnalyticsSaveData;  // the totals of the main campaign
    std::map<CurrencyTypes, double> Currencies;                // gems and battle-pass points
    bool HasRemovedAds = false;
    std::map<std::string, std::vector<int>> AllAdVarientsShown;  // the levels (from 1) in which each offer was shown
    std::optional<std::map<std::string, int>> StoredTimeSkips;   // time skips of old saves, until they become items
    Record<struct CampaignData> MainCampaignData;
    Saved<struct ActiveLTEData> ActiveLTEData;  // the event that the player has started, until it is over and paid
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
    std::vector<std::string> AllSeenLTEShowCases;  // the events whose showcase the player has seen
    std::vector<std::string> AllRecordedABTests;
    std::string GrantedGift, AppliedBackFill;                   // digests of these, until the backend erases them
    Saved<struct ClockRollbackSaveData> ClockRollbackSaveData;  // exists only after the clock has gone back
    FIELDS(SaveVersion, AnalyticsSaveData, Currencies, HasRemovedAds, AllAdVarientsShown, StoredTimeSkips,
           MainCampaignData, ActiveLTEData, BattlePassSaveData, RollingStartData, StoreData, AdsData, WasLastInLTE,
           "Spiral", IAPData, ScheduledOfferSaveData, CohortingTrackingSaveData, PreviouslyEnteredAnyLTE,
           IsFirstTimeEnteringLTE, HasEnteredMiniGameBefore, LTEReminderSaveData, PetOutfitSaveData, "U", UISaveData,
           "Z", DebugPassword, "ZZ", AllSeenLTEShowCases, AllRecordedABTests, GrantedGift, AppliedBackFill,
           "LaterClock", ClockRollbackSaveData)

    // Returns the event's campaign if `lteActive` is set and there is one, otherwise the main campaign.
    Saved<struct CampaignData> GetActiveCampaignData(bool lteActive) const;

    // Returns whether the player has removed the ads. Testers can override that in the preferences.
    bool AdFreeState(const Preferences& preferences) const;
    static constexpr const char *DebugAdRemoveKey = "DebugAdRemoveKey", *DebugWatchAdKey = "DebugWatchAdKey";
};
extern template const Type& typeOf<AccountData>();  // compiled once, as it takes long
