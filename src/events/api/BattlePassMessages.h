#pragma once
#include <string>

struct BattlePassUpdatedEvent {};      // its state is another, or the season before has got late points
struct BattlePassTierClaimedEvent {};  // by the player

struct UIShowBattlePassPopupEvent {};
struct UIShowBattlePassEndedPopupEvent {};
struct UIShowBattlePassPremiumUpsellPopupEvent {
    std::string OfferId;  // with one, analytics hears what the player said
};

// What is heard while the battle pass shows its progress.
struct BattlePassProgressUpdateBlip {};
struct BattlePassMeteorHit {};
struct BattlePassRewardsUnlocked {};
struct GoldenDareDiriCalledEvent {};
struct DareDiriPrompt {};  // the battle pass has a dare diri ready

struct GrantPremiumBattlePassEvent {};
struct UnlockPremiumBattlePassEvent {};  // the pass has become premium
struct BattlePassDareDiriReductionUpdatedEvent {};
struct GainDareDiriReductionBattlePassEvent {  // for so long, its dare diris come sooner
    float MinutesToGain = 0;
};
