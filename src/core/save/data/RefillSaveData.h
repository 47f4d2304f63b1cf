#pragma once
#include "core/save/data/UnseenRewardsSaveData.h"

// Things that refill by themselves while the player waits. Times are ticks of the game clock; 0 means that the timer
// has not started.

struct FreeChestSaveData {
    int CurrentChestIndex = 0;  // the index in the settings' list of chests
    int StoredFreeChests = 1;
    int64_t LastFreeChestTimeStamp = 0;
    int StoredAdChests = 0;
    int GrantAdChestCount = 0;                   // not used; it stays as the save has it
    Records<UnseenRewardData> OldUnseenRewards;  // only in old saves; see UnseenRewardsSaveData
    FIELDS("A", CurrentChestIndex, "B", StoredFreeChests, "C", LastFreeChestTimeStamp, "D", StoredAdChests, "E",
           GrantAdChestCount, "F", OldUnseenRewards)
};

// A number of stored spins below 0 is replaced with the largest possible number when the save is loaded.
struct RewardWheelSaveData {
    int StoredFreeSpins = -1;
    int64_t LastFreeSpinTimeStamp = 0;
    int StoredAdSpins = -1;
    int64_t LastAdSpinTimeStamp = 0;
    int LastSlot = -1, TimesInARow = 0;  // the slot that was drawn last, and how often in a row
    FIELDS("A", StoredFreeSpins, "B", LastFreeSpinTimeStamp, "C", StoredAdSpins, "D", LastAdSpinTimeStamp, "E",
           LastSlot, "F", TimesInARow)
};

// Free gems with and without an ad, and a chest that the tutorial's guide pays for.
struct StoreSaveData {
    int64_t LastFreeGemsTimeStamp = 0;
    int64_t LastFreeAdGemsTimeStamp = 0;
    int StoredFreeGems = 1;
    int StoredAdFreeGems = 1;
    std::string GiftedChest;  // the address of the chest's contents, until the chest is opened
    FIELDS("A", LastFreeGemsTimeStamp, "B", LastFreeAdGemsTimeStamp, "C", StoredFreeGems, "D", StoredAdFreeGems, "E",
           GiftedChest)
};
