#pragma once
#include <map>
#include <optional>

#include "core/save/data/Record.h"
#include "core/types/CurrencyTypes.h"
#include "core/types/GameStateTypes.h"

class Preferences;

// All data of one player. The sections are only forward-declared here: include a section's header to use it. `struct`
// distinguishes a section's type from the member of the same name.
struct AccountData {
    AccountData();
    Record<struct SaveVersion> SaveVersion;
    Record<struct AnalyticsSaveDataStruct> AnalyticsSaveData;  // the totals of the main campaign
    std::map<CurrencyTypes, double> Currencies;                // gems and battle-pass points
    bool HasRemovedAds = false;
    std::map<std::string, std::vector<int>> AllAdVarientsShown;  // by offer: the levels (from 1) in which it was shown
    std::optional<std::map<std::string, int>> StoredTimeSkips;   // from old saves, until converted to inventory items
    Record<struct CampaignData> MainCampaignData;
    Saved<struct ActiveLTEData> ActiveLTEData;  // the player's event, until it is over and has paid its rewards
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
    // Hashes of the gift and the backfill data that this save has already received. They are kept until the backend has
    // deleted that data.
    std::string GrantedGift, AppliedBackFill;
    Saved<struct ClockRollbackSaveData> ClockRollbackSaveData;  // exists only after the clock has gone back
    FIELDS(SaveVersion, AnalyticsSaveData, Currencies, HasRemovedAds, AllAdVarientsShown, StoredTimeSkips,
           MainCampaignData, ActiveLTEData, BattlePassSaveData, RollingStartData, StoreData, AdsData, WasLastInLTE,
           "Spiral", IAPData, ScheduledOfferSaveData, CohortingTrackingSaveData, PreviouslyEnteredAnyLTE,
           IsFirstTimeEnteringLTE, HasEnteredMiniGameBefore, LTEReminderSaveData, PetOutfitSaveData, "U", UISaveData,
           "Z", DebugPassword, "ZZ", AllSeenLTEShowCases, AllRecordedABTests, GrantedGift, AppliedBackFill,
           "LaterClock", ClockRollbackSaveData)

    // Returns the event's campaign if `lteActive` is set and there is one, otherwise the main campaign.
    Saved<struct CampaignData> GetActiveCampaignData(bool lteActive) const;

    // Returns whether the ads are removed for this player. Testers can override this in the preferences.
    bool AdFreeState(const Preferences& preferences) const;
    static constexpr const char *DebugAdRemoveKey = "DebugAdRemoveKey", *DebugWatchAdKey = "DebugWatchAdKey";
};
extern template const Type& typeOf<AccountData>();  // compiled only once, because it is slow to compile
