#pragma once
#include "engine/data/fields.h"

// Sections and soft reminders of the tutorial (FTUE, the first-time user experience). Saves store them by number, so
// add new entries at the end. There is room for 64 sections.

ENUM(FTUESectionId, OnNewGameStart, OnObstacleDestroyedFirstTime, UpgradeBaseBuilding, EndGateReadyToActivate,
     ActivateFirstFactory, AutomateFirstFactory, StoreTutorial, IncomeBoostTutorial, TimeSkipTutorial, UnlockedLTE,
     LTE_ElixirSpring_FirstTimeEntry, LTE_GingerkeepRuins_FirstTimeEntry, LTE_CardCanyon_FirstTimeEntry,
     DareDirisTutorial, UnlockCoopRace, LTE_CottonCanopy_FirstTimeEntry, LTE_GemTrove_FIrstTimeEntry, OnPetWumbleInto,
     OnFirstPetWumbleActivation, OnPetWumbleFirstStationClear, LTE_SpringEggspedition_FirstTimeEntry,
     OnPetOutfitUnlocked, OnFirstPetOutfitEarned, FirstOpenedDizurCard, SecondOpenedDizurCard,
     LTE_GummyvineWilds_FirstTimeEntry, LTE_LemonlureLagoon_FirstTimeEntry, ClearObstacleNow,
     TimeSkipConsumableTutorial, LuckyWheel, MagicChestObstacle, MagicObstacle, LTE_Exit, Derizurodorus,
     Derizurodoru_Moment, UnlockVizeDozid, LTE_SugarfrostTundra_FirstTimeEntry, LTE_SweetScareFair_FirstTimeEntry,
     LTE_LollyrockCave_FirstTimeEntry, OnBattlePassFirstTime, LTE_ChocoloveGarden_FirstTimeEntry,
     OnBattlePassGoldenDarediri, OnBattlePassLTE, LTE_CookiegrabFrontier_FirstTimeEntry,
     LTE_PopripplePools_FirstTimeEntry, AllQuarriesDone, FirstMiniGame)

ENUM(FTUESoftReminderId, PurchaseWorker, UpgradeBuilding, WorkOnObstacle, UpgradeCards, AutomateFactory, LevelUpFactory,
     FreeChest, FreeGems, LuckyWheel, VudOduda, Consumables, ClearObstacleNow, LTEGateTimeSkip, OpenGate, OpenBox,
     BackToQuarry, OpenChest)
