#pragma once
#include "core/save/data/UnseenRewardsSaveData.h"

// Save data of free items that refill over time. Times are ticks of the game clock; 0 means that the timer has not
// started.

struct FreeChestSaveData {
    int CurrentChestIndex = 0;  // index into the settings' list of chests
    int StoredFreeChests = 1;
    int64_t LastFreeChestTimeStamp = 0;
    int StoredAdChests = 0;
    int GrantAdChestCount = 0;                   // unused, but preserved in saves
    Records<UnseenRewardData> OldUnseenRewards;  // only in old saves; see UnseenRewardsSaveData
    FIELDS("A", CurrentChestIndex, "B", StoredFreeChests, "C", LastFreeChestTimeStamp, "D", StoredAdChests, "E",
           GrantAdChestCount, "F", OldUnseenRewards)
};

// A negative number of stored spins is replaced with the maximum when the save is loaded.
struct RewardWheelSaveData {
    int StoredFreeSpins = -1;
    int64_t LastFreeSpinTimeStamp = 0;
    int StoredAdSpins = -1;
    int64_t LastAdSpinTimeStamp = 0;
    int LastSlot = -1, TimesInARow = 0;  // the most recently drawn slot, and how many times in a row it was drawn
    FIELDS("A", StoredFreeSpins, "B", LastFreeSpinTimeStamp, "C", StoredAdSpins, "D", LastAdSpinTimeStamp, "E",
           LastSlot, "F", TimesInARow)
};

// Free gems, with or without watching an ad, and a free chest from the tutorial.
struct StoreSaveData {
    int64_t LastFreeGemsTimeStamp = 0;
    int64_t LastFreeAdGemsTimeStamp = 0;
    int StoredFreeGems = 1;
    int StoredAdFreeGems = 1;
    std::string GiftedChest;  // the address of the chest's contents, until the chest is opened
    FIELDS("A", LastFreeGemsTimeStamp, "B", LastFreeAdGemsTimeStamp, "C", StoredFreeGems, "D", StoredAdFreeGems, "E",
           GiftedChest)
};
