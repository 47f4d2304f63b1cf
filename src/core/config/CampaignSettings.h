#pragma once
#include "core/config/ConfigAsset.h"

// All settings of one campaign: the main campaign, or an event's. Each member refers to a settings asset. Missing
// settings fall back to those of the main campaign. `struct` distinguishes a type from the member of the same name.
struct CampaignSettings : AssetObject {
    Asset<struct SpawnerSettings> SpawnerSettings;
    Asset<struct WorkerSettings> WorkerSettings;
    Asset<struct PetWumbleSettings> PetWumbleSettings;
    Asset<struct LevelTreatBoxSettings> LevelTreatBoxSettings;
    Asset<struct TreatBoxSettings> TreatBoxSettings;
    Asset<struct IncomeBoostSettings> IncomeBoostSettings;
    Asset<struct CardSettings> CardSettings;
    Asset<struct ActivatableSettings> ActivatableSettings;
    Asset<struct UICurrencySettings> UICurrencySettings;
    Asset<struct LevelCurrencySettings> LevelCurrencySettings;
    Asset<class AllChestSettings> AllChestSettings;
    Asset<struct FreeChestSettings> FreeChestSettings;
    Asset<struct StoreSettings> StoreSettings;
    Asset<struct RewardWheelSettings> RewardWheelSettings;
    Asset<struct AllIncomeGeneratorSettings> AllIncomeGeneratorSettings;
    Asset<struct SystemUnlockingSettings> SystemUnlockingSettings;
    Asset<struct PurchasableChestSettings> PurchasableChestSettings;
    Asset<struct ObstacleSettings> ObstacleSettings;
    Asset<struct LevelLayoutSet> MainGameLevels;
    Asset<struct ObstacleRewardSettings> ObstacleRewardSettings;
    Asset<struct UICardsSettings> UICardsSettings;
    Asset<struct UIPopupsSettings> UIPopupsSettings;
    Asset<struct UIScreensSettings> UIScreensSettings;
    Asset<struct LTESettings> LTESettings;
    Asset<struct AllCharacterVisuals> AllCharacterVisuals;
    Asset<struct AllPetWumbleVisuals> AllPetWumbleVisuals;
    Asset<struct LocalLeaderboardSettings> LocalLeaderboardSettings;
    Asset<struct OfferSettings> OfferSettings;
    Asset<struct UIOfferSettings> UIOfferSettings;
    Asset<struct CheckPointStatSettings> CheckPointStatSettings;
    Asset<struct JubbleBoneRaceSettings> JubbleBoneRaceSettings;
    Asset<struct CampaignAudioSettings> CampaignAudioSettings;
    Asset<struct CampaignInventorySettings> CampaignInventorySettings;
    Asset<struct MetaWumbleSettings> MetaWumbleSettings;
    Asset<struct UIMetaWumbleSettings> UIMetaWumbleSettings;
    Asset<struct CampaignAbilityVisualiserSettings> AbilityVisualiserSettings;
    Asset<struct DerizurodoruSettings> DerizurodoruSettings;
    Asset<struct VizeDozidSettings> VizeDozidSettings;
    Asset<struct BattlePassLTESettings> BattlePassLTESettings;
    FIELDS(SpawnerSettings, WorkerSettings, PetWumbleSettings, LevelTreatBoxSettings, TreatBoxSettings,
           IncomeBoostSettings, CardSettings, ActivatableSettings, UICurrencySettings, LevelCurrencySettings,
           AllChestSettings, FreeChestSettings, StoreSettings, RewardWheelSettings, AllIncomeGeneratorSettings,
           SystemUnlockingSettings, PurchasableChestSettings, ObstacleSettings, MainGameLevels, ObstacleRewardSettings,
           UICardsSettings, UIPopupsSettings, UIScreensSettings, LTESettings, AllCharacterVisuals, AllPetWumbleVisuals,
           LocalLeaderboardSettings, OfferSettings, UIOfferSettings, CheckPointStatSettings, JubbleBoneRaceSettings,
           CampaignAudioSettings, CampaignInventorySettings, MetaWumbleSettings, UIMetaWumbleSettings,
           AbilityVisualiserSettings, DerizurodoruSettings, VizeDozidSettings, BattlePassLTESettings)

    // Returns all settings above in order, including empty references, followed by those of the ability displays.
    std::vector<ConfigAsset> GetAllScriptables();
};
