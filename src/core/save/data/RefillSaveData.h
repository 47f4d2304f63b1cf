#pragma once
#include "core/save/data/UnseenRewardsSaveData.h"

// What refills by itself while the player waits. Times are ticks of the game clock; 0 is a timer that has not started.

struct FreeChestSaveData {
    int CurrentChestIndex = 0;  // in the settings' list
    int StoredFreeChests = 1;
    int64_t LastFreeChestTimeStamp = 0;
    int StoredAdChests = 0;
    int GrantAdChestCount = 0;                   // free chests claimed since the last one for an ad
    Records<UnseenRewardData> OldUnseenRewards;  // from before they had a record of their own
    FIELDS("A", CurrentChestIndex, "B", StoredFreeChests, "C", LastFreeChestTimeStamp, "D", StoredAdChests, "E",
           GrantAdChestCount, "F", OldUnseenRewards)
};

// Stores below 0 begin with as many spins as they can hold.
struct RewardWheelSaveData {
    int StoredFreeSpins = -1;
    int64_t LastFreeSpinTimeStamp = 0;
    int StoredAdSpins = -1;
    int64_t LastAdSpinTimeStamp = 0;
    int LastSlot = -1, TimesInARow = 0;  // of the latest prize
    FIELDS("A", StoredFreeSpins, "B", LastFreeSpinTimeStamp, "C", StoredAdSpins, "D", LastAdSpinTimeStamp, "E",
           LastSlot, "F", TimesInARow)
};

// Free gems, as they are and for an ad, and a chest that the tutorial's guide pays for.
struct StoreSaveData {
    int64_t LastFreeGemsTimeStamp = 0;
    int64_t LastFreeAdGemsTimeStamp = 0;
    int StoredFreeGems = 1;
    int StoredAdFreeGems = 1;
    std::string GiftedChest;  // the address of its contents, until it is opened
    FIELDS("A", LastFreeGemsTimeStamp, "B", LastFreeAdGemsTimeStamp, "C", StoredFreeGems, "D", StoredAdFreeGems, "E",
           GiftedChest)
};
