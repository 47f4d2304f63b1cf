#pragma once
#include "core/types/RewardTypes.h"

// These messages are sent while a chest is opened on the screen.

struct UIChestPopupChestSpawnedEvent {
    ChestTypes ChestType{};
};
struct UIChestPopupChestOpenedEvent {
    ChestTypes ChestType{};
};
struct ChestOpeningCardSwipeEvent {  // a reward comes out
    int Rarity = 0, Sequence = 0;
};
struct CardRewardSpecialParticleAudioEvent {};  // a card of the rarest kind is shown
struct ChestOpeningClosedEvent {};
