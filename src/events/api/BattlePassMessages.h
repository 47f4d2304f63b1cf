#pragma once
#include <string>

struct BattlePassUpdatedEvent {};  // the state or season has changed, or points for the previous season arrived late
struct BattlePassTierClaimedEvent {};  // only published when a tier is claimed individually

struct UIShowBattlePassPopupEvent {};
struct UIShowBattlePassEndedPopupEvent {};
struct UIShowBattlePassPremiumUpsellPopupEvent {
    std::string OfferId;  // the offer's ID for analytics; if empty, the player's decision is not reported
};

// These three messages trigger sounds in the animations of the battle pass screen.
struct BattlePassProgressUpdateBlip {};
struct BattlePassMeteorHit {};
struct BattlePassRewardsUnlocked {};

struct GoldenDareDiriCalledEvent {};
struct DareDiriPrompt {};  // the next bomb (dare diri) of the battle pass is ready

struct GrantPremiumBattlePassEvent {};
struct UnlockPremiumBattlePassEvent {};  // the player's pass is now premium
struct BattlePassDareDiriReductionUpdatedEvent {};
// Provides bombs (dare diris) for `MinutesToGain` more minutes, even without a premium pass. With a premium pass,
// shortens their cooldown during this time.
struct GainDareDiriReductionBattlePassEvent {
    float MinutesToGain = 0;
};
