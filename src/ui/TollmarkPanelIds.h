#pragma once
#include "ui/api/PanelID.h"

// The names of all screens, popups and overlays. content/settings/ui/UIPanelSettings.json lists those that exist; the
// template of each lies under its name in content/panels/.
namespace TollmarkPanelIds {
inline constexpr PanelID HUD = "HUD";
inline constexpr PanelID SPLASH_SCREEN = "SplashScreen";
inline constexpr PanelID CARD_COLLECTION_HUD_PANEL = "CardCollectionHUDPanel";
inline constexpr PanelID SHOP_HUD_PANEL = "ShopHUDPanel";
inline constexpr PanelID METAWUMBLE_HUD_PANEL = "MetaWumbleHUDPanel";
inline constexpr PanelID LTE = "LTE";

inline constexpr PanelID POPUP_FACTORY_AUTOMATE = "Popups/FactoryAutomate";
inline constexpr PanelID POPUP_FACTORY_ACTIVATE = "Popups/FactoryActivate";
inline constexpr PanelID POPUP_CHECKPOINT_ACTIVATE = "Popups/CheckpointActivate";
inline constexpr PanelID POPUP_SETTINGS = "Popups/Settings";
inline constexpr PanelID POPUP_CREDITS = "Popups/Credits";
inline constexpr PanelID POPUP_SETTINGS_SUBSCRIPTION = "Popups/Settings/Subscription";
inline constexpr PanelID POPUP_DATATRACKING_SETTINGS = "Popups/DataTrackingSettings";
inline constexpr PanelID POPUP_LANGUAGE_SETTINGS = "Popups/LanguageSettings";
inline constexpr PanelID POPUP_ENDLEVEL_ACTIVATE = "Popups/EndLevelActivate";
inline constexpr PanelID POPUP_CARD_UPGRADE = "Popups/CardUpgrade";
inline constexpr PanelID POPUP_RETURN_TO_GAME = "Popups/ReturnToGame";
inline constexpr PanelID POPUP_CHEST_INFO = "Popups/ChestInfo";
inline constexpr PanelID POPUP_CARD_INFO = "Popups/CardInfo";
inline constexpr PanelID POPUP_SHOP_CHEST_PURCHASE = "Popups/ShopChestPurchase";
inline constexpr PanelID POPUP_SHOP_FREECHEST_CLAIM = "Popups/ShopFreeChestClaim";
inline constexpr PanelID POPUP_TIMESKIP = "Popups/TimeSkip";
inline constexpr PanelID POPUP_REWARDWHEEL_WUMBLEREWARD = "Popups/RewardWheelWumbleReward";
inline constexpr PanelID POPUP_IAPPURCHASE_PROGRESS = "Popups/IAPPurchaseProgress";
inline constexpr PanelID POPUP_IAP_INFO = "Popups/IAPInfoDesc";
inline constexpr PanelID POPUP_NOT_ENOUGH_GEMS = "Popups/NotEnoughGems";
inline constexpr PanelID POPUP_NOT_ENOUGH_RESOURCES = "Popups/NotEnoughResources";
inline constexpr PanelID POPUP_ELIXIR_PURCHASE = "Popups/ElixirPurchase";
inline constexpr PanelID POPUP_FREE_GEMS = "Popups/FreeGems";
inline constexpr PanelID POPUP_OFFLINE_EARNINGS = "Popups/OfflineEarnings";
inline constexpr PanelID POPUP_BONUSBOX_ADWATCH = "Popups/BonusBoxAdWatch";
inline constexpr PanelID POPUP_REMOVE_ADS = "Popups/RemoveAds";
inline constexpr PanelID POPUP_COLLECTED_SUBSCRIPTION_REWARDS = "Popups/CollectSubscriptionRewards";
inline constexpr PanelID POPUP_MULTIREWARDS = "Popups/MultiRewards";
inline constexpr PanelID POPUP_TREATBOX = "Popups/TreatBox";
inline constexpr PanelID POPUP_ERROR = "Popups/Error";
inline constexpr PanelID POPUP_FORCE_UPDATE = "Popups/ForceUpdate";
inline constexpr PanelID POPUP_FORCE_ReOpen = "Popups/ForceReOpen";
inline constexpr PanelID POPUP_LTE_REWARDS = "Popups/LTERewards";
inline constexpr PanelID POPUP_LTE_INFO = "Popups/LTEInfo";
inline constexpr PanelID POPUP_LTE_FORCEEXIT = "Popups/LTEForceExit";
inline constexpr PanelID POPUP_CARD_REWARDINFO = "Popups/CardRewardInfo";
inline constexpr PanelID POPUP_Offer_Info = "Popups/OfferInfo";
inline constexpr PanelID POPUP_PurchaseConfirmation = "Popups/PurchaseConfirmation";
inline constexpr PanelID POPUP_GIFTING = "Popups/Gifting";
inline constexpr PanelID POPUP_CHAIN_OFFERS = "Popups/ChainOffers";
inline constexpr PanelID POPUP_CHAIN_OFFERS_VERTICAL = "Popups/ChainOffers/Vertical";
inline constexpr PanelID POPUP_COOP_RACE = "Popups/CoopRace";
inline constexpr PanelID POPUP_SURVEY = "Popups/Survey";
inline constexpr PanelID POPUP_EXIT = "Popups/Exit";
inline constexpr PanelID POPUP_RATE_US = "Popups/RateUs";
inline constexpr PanelID POPUP_RATE_US_Feedback = "Popups/RateUsFeedback";
inline constexpr PanelID POPUP_INVENTORY_USE = "Popups/InventoryUse";
inline constexpr PanelID POPUP_ITEM_PURCHASE = "Popups/ItemPurchase";
inline constexpr PanelID POPUP_NOT_ENOUGH_CONSUMABLES = "Popups/NoEnoughConsumables";
inline constexpr PanelID POPUP_GAINED_CONSUMABLES = "Popups/GainedConsumables";
inline constexpr PanelID POPUP_TIERED_OFFERS = "Popups/TieredOffer";
inline constexpr PanelID POPUP_CONSUME_TIME_SKIP_SEQUENCE = "Popups/ConsumeTimeSkipSequence";
inline constexpr PanelID POPUP_XSOLLAPURCHASE = "Popups/XsollaPurchase";
inline constexpr PanelID POPUP_XSOLLAOFFER = "Popups/XsollaOffer";
inline constexpr PanelID POPUP_CHESTPROBABILITIES = "Popups/ChestProbabilities";
inline constexpr PanelID POPUP_ADWATCH_INCOMEBOOST = "Popups/AdWatchIncomeBoost";
inline constexpr PanelID POPUP_LTE_EARLY_ENTRY = "Popups/LTEEarlyEntry";
inline constexpr PanelID POPUP_ACCOUNTLINKING_CONFLICT = "Popups/AccountLinkingConflict";
inline constexpr PanelID POPUP_REWARDWHEEL = "Popups/RewardWheel";
inline constexpr PanelID POPUP_UNCLAIMEDREWARDS = "Popups/UnclaimedRewards";
inline constexpr PanelID POPUP_SCREENFADER = "Popups/ScreenFader";
inline constexpr PanelID POPUP_PETWUMBLEREWARDS = "Popups/PetWumble/Rewards";
inline constexpr PanelID POPUP_PET_WUMBLEGONE = "Popups/PetWumble/Gone";
inline constexpr PanelID POPUP_PET_WUMBLEFINALOFFER = "Popups/PetWumble/FinalOffer";
inline constexpr PanelID POPUP_PET_WUMBLEEVILBONEINFO = "Popups/PetWumble/EvilBoneInfo";
inline constexpr PanelID POPUP_PET_OUTFITS = "Popups/PetWumble/Outfits";
inline constexpr PanelID POPUP_ABILITY_ACTIVATION = "Popups/Ability/ActivationPopup";
inline constexpr PanelID POPUP_DERIZURODORU_OBSTACLE = "Popups/DerizUrodoru/Obstacle";
inline constexpr PanelID POPUP_DERIZURODORU_EXPIRED = "Popups/DerizUrodoru/Expired";
inline constexpr PanelID POPUP_VIZEDOZID = "Popups/VIZEDOZID";
inline constexpr PanelID POPUP_VIZEDOZID_TIMECATCHUP = "Popups/VIZEDOZID/TimeCatchup";
inline constexpr PanelID POPUP_BATTLEPASS_MAIN = "Popups/BattlePass/Main";
inline constexpr PanelID POPUP_BATTLEPASS_END = "Popups/BattlePass/End";
inline constexpr PanelID POPUP_BATTLEPASS_UPSELL = "Popups/BattlePass/Upsell";

inline constexpr PanelID MAGICWUMBLES_MAGICOBSTACLE = "MagicWumbles/MagicObstacle";
inline constexpr PanelID MAGICWUMBLES_INFOPOPUP = "MagicWumbles/InfoPopup";
inline constexpr PanelID MAGICWUMBLES_BACKFILLPOPUP = "MagicWumbles/BackFillPopup";
inline constexpr PanelID MAGICWUMBLES_ABILITYINFOPOPUP = "MagicWumbles/AbilityInfoPopup";
inline constexpr PanelID MAGICWUMBLES_SHOWCASEPOPUP = "MagicWumbles/ShowCasePopup";
inline constexpr PanelID MAGICWUMBLES_UPGRADE = "MagicWumbles/Upgrade";

inline constexpr PanelID FTUE_DARKENATOR = "FTUE/FTUEDarkenatorPanel";
inline constexpr PanelID FTUE_DIALOGUE = "FTUE/FTUEDialoguePanel";

inline constexpr PanelID MINIGAME_JUBBLEDROP_HUD = "MiniGame/JubbleDrop/HUD";
inline constexpr PanelID MINIGAME_REVUVODUZU_HUD = "MiniGame/RevUvoduzu/HUD";

// What the back key closes when it lies on top. It does nothing to the others, except that the HUD has a way of its
// own.
inline constexpr PanelID AllSupportedBackButtonPanels[] = {POPUP_COOP_RACE,
                                                           POPUP_Offer_Info,
                                                           POPUP_BONUSBOX_ADWATCH,
                                                           POPUP_CARD_INFO,
                                                           POPUP_CARD_REWARDINFO,
                                                           POPUP_CHAIN_OFFERS,
                                                           POPUP_CHAIN_OFFERS_VERTICAL,
                                                           POPUP_CHEST_INFO,
                                                           POPUP_SHOP_CHEST_PURCHASE,
                                                           POPUP_SHOP_FREECHEST_CLAIM,
                                                           POPUP_ELIXIR_PURCHASE,
                                                           POPUP_ENDLEVEL_ACTIVATE,
                                                           POPUP_FACTORY_ACTIVATE,
                                                           POPUP_CHECKPOINT_ACTIVATE,
                                                           POPUP_FACTORY_AUTOMATE,
                                                           MAGICWUMBLES_MAGICOBSTACLE,
                                                           POPUP_FREE_GEMS,
                                                           POPUP_LTE_INFO,
                                                           POPUP_LTE_REWARDS,
                                                           POPUP_NOT_ENOUGH_GEMS,
                                                           POPUP_NOT_ENOUGH_RESOURCES,
                                                           POPUP_REMOVE_ADS,
                                                           POPUP_ITEM_PURCHASE,
                                                           POPUP_ADWATCH_INCOMEBOOST,
                                                           POPUP_SETTINGS,
                                                           POPUP_SURVEY,
                                                           POPUP_EXIT,
                                                           POPUP_GIFTING,
                                                           POPUP_LANGUAGE_SETTINGS,
                                                           POPUP_PETWUMBLEREWARDS,
                                                           POPUP_PET_OUTFITS,
                                                           POPUP_DATATRACKING_SETTINGS,
                                                           POPUP_REWARDWHEEL};
}  // namespace TollmarkPanelIds
