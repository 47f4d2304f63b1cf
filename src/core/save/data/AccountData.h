#pragma once
#include <map>
#include <optional>

#include "core/save/data/PasswordDigest.h"
#include "core/save/data/Record.h"
#include "core/save/data/SaveVersion.h"
#include "core/types/CurrencyTypes.h"
#include "core/types/GameStateTypes.h"
#include "engine/base/game.h"

class Preferences;

// All that one player has. `struct` tells a section's type from the member of the same name.
struct AccountData {
    AccountData();
    struct SaveVersion SaveVersion;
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
    PasswordDigest DebugPassword;
    std::vector<std::string> AllSeenLTEShowCases;  // by event
    std::vector<std::string> AllRecordedABTests;
    std::string GrantedGift, AppliedBackFill;  // their digests, until the backend has erased them
    FIELDS(SaveVersion, AnalyticsSaveData, Currencies, HasRemovedAds, AllAdVarientsShown, StoredTimeSkips,
           MainCampaignData, ActiveLTEData, BattlePassSaveData, RollingStartData, StoreData, AdsData, WasLastInLTE,
           "Spiral", IAPData, ScheduledOfferSaveData, CohortingTrackingSaveData, PreviouslyEnteredAnyLTE,
           IsFirstTimeEnteringLTE, HasEnteredMiniGameBefore, LTEReminderSaveData, PetOutfitSaveData, "U", UISaveData,
           "Z", DebugPassword, "ZZ", AllSeenLTEShowCases, AllRecordedABTests, GrantedGift, AppliedBackFill)

    // The event's when the player is in one, else the main campaign's.
    Saved<struct CampaignData> GetActiveCampaignData(bool lteActive) const;
    Saved<struct AnalyticsSaveDataStruct> GetAnalyticData(bool lteActive) const;

    // Testers can say otherwise in the preferences.
    bool AdFreeState(const Preferences& preferences) const;
    static constexpr const char *DebugAdRemoveKey = "DebugAdRemoveKey", *DebugWatchAdKey = "DebugWatchAdKey";

    // The debug features are open to players who have entered the password that the remote configuration names.
    static inline PerGame<std::string> DebugValue;
    static inline PerGame<bool> TempDisableDebugCheck = false;
    static bool IsDebugAvailable() { return !DebugValue->empty(); }
    bool DebugEnabled(bool alwaysCheck) const;
};
extern template const Type& typeOf<AccountData>();  // compiled once, as it takes long
