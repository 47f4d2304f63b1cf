#pragma once
#include <string>

struct BattlePassUpdatedEvent {};      // the state or season has changed, or the previous season has got late points
struct BattlePassTierClaimedEvent {};  // the player has claimed a single tier

struct UIShowBattlePassPopupEvent {};
struct UIShowBattlePassEndedPopupEvent {};
struct UIShowBattlePassPremiumUpsellPopupEvent {
    std::string OfferId;  // if it is not empty, analytics hears whether the player bought the pass
};

// These messages play sounds while the battle pass shows its progress.
struct BattlePassProgressUpdateBlip {};
struct BattlePassMeteorHit {};
struct BattlePassRewardsUnlocked {};

struct GoldenDareDiriCalledEvent {};
struct DareDiriPrompt {};  // the battle pass has a bomb (dare diri) ready

struct GrantPremiumBattlePassEvent {};
struct UnlockPremiumBattlePassEvent {};  // the pass has become premium
struct BattlePassDareDiriReductionUpdatedEvent {};
// Adds minutes in which the battle pass brings bombs (dare diris). With premium, bombs come sooner in these minutes.
struct GainDareDiriReductionBattlePassEvent {
    float MinutesToGain = 0;
};
