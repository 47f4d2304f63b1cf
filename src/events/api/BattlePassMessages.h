#pragma once

// What is heard while the battle pass shows its progress.
struct BattlePassProgressUpdateBlip {};
struct BattlePassMeteorHit {};
struct BattlePassRewardsUnlocked {};
struct DareDiriPrompt {};  // the battle pass has a dare diri ready

struct GrantPremiumBattlePassEvent {};
struct BattlePassDareDiriReductionUpdatedEvent {};
struct GainDareDiriReductionBattlePassEvent {  // for so long, its dare diris come sooner
    float MinutesToGain = 0;
};
