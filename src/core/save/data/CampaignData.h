#pragma once
#include "core/save/data/BoostSaveData.h"
#include "core/save/data/CardSaveData.h"
#include "core/save/data/InventorySaveData.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/MetaWumbleSaveData.h"
#include "core/save/data/OfferSaveData.h"
#include "core/save/data/RaceSaveData.h"
#include "core/save/data/RefillSaveData.h"
#include "core/save/data/TutorialSaveData.h"
#include "core/types/GameStateTypes.h"

struct SystemUnlockSaveData {
    std::vector<SystemUnlockingTypes> UnlockedSystems;
    FIELDS("A", UnlockedSystems)
};

// One chain of levels with its own progress: the main campaign, or that of an event.
struct CampaignData {
    std::map<CurrencyTypes, double> Currencies;  // elixir, flags, trophies and syrup
    bool FirstTimeLoaded = true;                 // the current level was not handed out yet
    std::string CurrentMainLevelId;
    double TotalDestroyedBaseObstacles = 0;
    Record<LevelState> CurrentLevelState;
    Record<AllCardSaveData> AllCardData;
    Record<struct AllMetaWumbleSaveData> AllMetaWumbleSaveData;
    Record<SystemUnlockSaveData> SystemUnlockData;
    Record<FreeChestSaveData> FreeChestData;
    Record<RewardWheelSaveData> RewardWheelData;
    Record<FTUESaveDataStruct> FTUESaveData;
    Records<IncomeBoost> IncomeBoosts;
    Record<CampaignOffersSaveData> CampaignOffersData;
    Record<struct FTUESoftReminderSaveData> FTUESoftReminderSaveData;
    Record<InventorySaveData> Inventory;
    Record<struct VizeDozidSaveData> VizeDozidSaveData;
    DateTime LastSavedTime;                                 // the last moment of play
    Saved<struct JubbleBonesSaveData> JubbleBonesSaveData;  // none before the first race
    FIELDS(Currencies, FirstTimeLoaded, CurrentMainLevelId, TotalDestroyedBaseObstacles, CurrentLevelState, AllCardData,
           AllMetaWumbleSaveData, SystemUnlockData, FreeChestData, RewardWheelData, FTUESaveData, IncomeBoosts,
           CampaignOffersData, FTUESoftReminderSaveData, Inventory, VizeDozidSaveData, LastSavedTime,
           JubbleBonesSaveData)

    // Leaves the level for a new one. What a mini-game still owes moves on with the player.
    void StartNewLevelState();
};
extern template const Type& typeOf<CampaignData>();  // compiled once, as it takes long
