#pragma once
#include "core/util/Flags.h"

// The kinds of rewards, and how they are given.

ENUM(RewardTypes, Worker, CurrencyInSeconds, Bonus, TimeSkip, DirectCurrency, CurrencyRewardWithStageScaling, Chest,
     RemoveAds, Card, Leaderboard, SpecificCard, SpecificTimeSkip, TreatBox, DareDiri, CoopRaceGroup,
     CoopRaceLeaderboard, MiniGameCurrencyScaled, MiniGameCardScaled, PetWumble, CardRewardWithStageScaling,
     CardUnlocking, PetRaceGateCleared, PetRaceBoneUncovered, PetRaceBoneRewarded, PetOutfit, Consumable,
     SpecificMetaWumble, MetaWumbleActivationUI, MetaWumbleUnlock, VizeDozid, PremiumBattlePass, DareDiriReduction)

ENUM(RewardGrantingTypes, Direct, MultiReward, DirectNoVisuals)

ENUM(ChestTypes, Wooden = 1, Iron = 2, Bronze = 4, Silver = 8, Golden = 16, Royal = 32, Ancient = 64, Uncommon = 128,
     Rare = 256, Epic = 512, Legendary = 1024, MagicWumbleSmall = 2048, MagicWumbleLarge = 4096, DerizUrodoru = 8192)
FLAGS(ChestTypes)

ENUM(ObstacleRewardTypes, Random, ChestTier1, ChestTier2, ChestTier3, ChestTier4, ChestTier5, ChestTier6, ChestTier7,
     GemsSmall, GemsLarge, ElixirSmall, ElixirLarge, TreatBoxA, TreatBoxB, TreatBoxC, Flag, Trophy, MetaObstacle,
     ChestMagicSmall, ChestMagicLarge)

ENUM(RewardBoxTypes, NormalBox, TimerBox, BonusBox, None)

ENUM(BonusBoxRewardTypes, Free, AdWatch, GemPurchase)
