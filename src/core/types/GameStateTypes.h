#pragma once
#include "engine/data/fields.h"

// The states of the game, the mini-games, and the parts of the game that unlock by level.

ENUM(GameStateTypes, MainGameplay, SplashScreen, ChestOpening, ChestRewardSummary, EndOfRoundCutscene,
     MiniGame_JubbleDrop, UnlockingCard, CardUpgrading, Store, CardCollection, WheelSpin, TimeSkip, WheelSpinning, LTE,
     OfflineEarnings, ChainOffer, CoopRace, GenericWithCurrencyUI, GenericWithOutCurrencyUI, PetOutfitPopup, Consumable,
     TieredOffer, TimeSkipLerp, MetaWumbleCollection, AbilityActivation, MetaWumbleUpgrade, MiniGame_RevUvoduzu,
     RemoveAdsPopup)

ENUM(MiniGameTypes, JubbleDrop, RevUvoduzu)

ENUM(SystemUnlockingTypes, CardsScreen, Store, BonusBoxes, RandomObstacleRewards, FreeTimedWorkers, BuildingIncome,
     RewardWheel, AdWatch_IncomeBoost, OfflineEarnings, RemoveAdsStoreIAP, LTE, ScheduledWeeklyOffers, OffersSystem,
     CoOpRace, DareDiris, JubbleBoneRace, PetOutfits, Consumables, MetaWumbles, MagicStoreChest, AccountLinking,
     XsollaPurchasing, Derizurodorus, ChestsInStore, FinalBoneOffer, VizeDozid, BattlePass)
