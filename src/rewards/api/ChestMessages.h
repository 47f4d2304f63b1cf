#pragma once
#include "core/types/RewardTypes.h"

// The reward screen sends these messages while it shows chests and other rewards.

struct UIChestPopupChestSpawnedEvent {
    ChestTypes ChestType{};
};
struct UIChestPopupChestOpenedEvent {
    ChestTypes ChestType{};
};
struct ChestOpeningCardSwipeEvent {  // a reward appears
    int Rarity = 0, Sequence = 0;
};
struct CardRewardSpecialParticleAudioEvent {};  // a `Special` card is shown on its own, not among a chest's contents
struct ChestOpeningClosedEvent {};
