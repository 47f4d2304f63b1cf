#pragma once
#include <map>

#include "core/save/data/Record.h"
#include "core/time/DateTime.h"
#include "core/types/CurrencyTypes.h"

// A series of levels with its own progress: the main campaign, or an event's campaign.
struct CampaignData {
    CampaignData();
    std::map<CurrencyTypes, double> Currencies;  // elixir, flags, trophies and syrup
    bool FirstTimeLoaded = true;                 // true until the level's data is first loaded
    std::string CurrentMainLevelId;
    double TotalDestroyedBaseObstacles = 0;
    Record<struct LevelState> CurrentLevelState;
    Record<struct AllCardSaveData> AllCardData;
    Record<struct AllMetaWumbleSaveData> AllMetaWumbleSaveData;
    Record<struct SystemUnlockSaveData> SystemUnlockData;
    Record<struct FreeChestSaveData> FreeChestData;
    Record<struct UnseenRewardsSaveData> UnseenRewards;
    Record<struct RewardWheelSaveData> RewardWheelData;
    Record<struct FTUESaveDataStruct> FTUESaveData;
    Records<struct IncomeBoost> IncomeBoosts;
    Record<struct CampaignOffersSaveData> CampaignOffersData;
    Record<struct FTUESoftReminderSaveData> FTUESoftReminderSaveData;
    Record<struct InventorySaveData> Inventory;
    Record<struct VizeDozidSaveData> VizeDozidSaveData;
    DateTime LastSavedTime;                                 // the last moment of play
    Saved<struct JubbleBonesSaveData> JubbleBonesSaveData;  // null before the first race
    FIELDS(Currencies, FirstTimeLoaded, CurrentMainLevelId, TotalDestroyedBaseObstacles, CurrentLevelState, AllCardData,
           AllMetaWumbleSaveData, SystemUnlockData, FreeChestData, UnseenRewards, RewardWheelData, FTUESaveData,
           IncomeBoosts, CampaignOffersData, FTUESoftReminderSaveData, Inventory, VizeDozidSaveData, LastSavedTime,
           JubbleBonesSaveData)

    // Replaces the current level's state with that of a new level. Rewards that a mini-game still owes are kept.
    void StartNewLevelState();
};
extern template const Type& typeOf<CampaignData>();  // compiled only once, because it is slow to compile
