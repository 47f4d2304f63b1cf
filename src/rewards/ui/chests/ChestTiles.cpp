#include "rewards/ui/chests/ChestTiles.h"

#include "ads/api/AdMessages.h"
#include "ads/api/IAdsService.h"
#include "core/config/ConfigService.h"
#include "core/text/NumberText.h"
#include "core/time/ITimeService.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/haptics/HapticsService.h"
#include "presentation/visuals/UIPopupsSettings.h"
#include "rewards/api/RefillMessages.h"
#include "rewards/chests/ChestFactory.h"
#include "rewards/refills/FreeChestFactory.h"
#include "rewards/refills/FreeChestSettings.h"
#include "rewards/refills/StoreService.h"
#include "ui/settings/SpriteAssetTypes.h"
#include "ui/settings/UICurrencySettings.h"
#include "ui/widgets/AddressableImage.h"
#include "ui/widgets/CountdownLabel.h"
#include "ui/widgets/NotificationIcon.h"

CONTENT(OpenChestUI, chestBackImage, chestFrontImage)
CONTENT(ChestTile, chestRarityText, chestImage, chestOpenUI, backgroundImage, backgrounds)
CONTENT(ChestCardUI, BASE(ChestTile), amountText, rarityImageGroup, ACTION(ShowChestInfoPopup))
CONTENT(FreeChestCardUI, BASE(ChestTile), stateText, nextTimerText, timerGroup, freeChestAvailableGroup, activeCard,
        adGroup, notificationIcon, ACTION(ShowFreeChestPopup))
CONTENT(PurchasableChestCardUI, BASE(ChestTile), chestCostEnoughText, giftGroup, ACTION(ShowPurchasableChestPopup))

LocStruct ChestPriceText(int gemCost, bool isFree) {
    if (isFree) return LocID("Free_rwygudh");
    const auto& looks = ServiceUtilities::GetServiceItem<ConfigService>().NeedDynamicConfig<UICurrencySettings>();
    const std::string gem =
        SpriteAssetTypes::GetAtlasSprite(looks.GetCurrency(CurrencyTypes::Gem).CurrencyTextAtlasName);
    return {LocID("Amount_cub0rco"), {gem + " " + ToNormalSeparatorString(gemCost)}};
}

void OpenChestUI::SetChestData(const std::string& frontAddress, const std::string& backAddress) {
    if (chestFrontImage) chestFrontImage->SetSprite(frontAddress);
    if (chestBackImage) chestBackImage->SetSprite(backAddress);
}

void ChestTile::ShowChest(ChestTypes chestType, const std::string& campaign) {
    if (!_chestFactory) return;
    const ChestSettings& chest = _chestFactory->GetChestSettings(chestType, campaign);
    chestRarityText->Set(chest.GetLocID());
    if (chestImage)
        chestImage->SetSprite(chest.GetChestIconAddress());
    else
        chestOpenUI->SetChestData(chest.ChestOpenFrontIconAddress(), chest.ChestOpenIconAddress());
    if (!backgroundImage) return;
    if (backgrounds.contains(chestType)) backgroundImage->SetSprite(backgrounds[chestType]);
    backgroundImage->SetOverrideSprite(
        _configService->NeedDynamicConfig<UIPopupsSettings>(campaign).ChestCard_BackgroundSpriteId);
}

void ChestCardUI::ShowChestCardContent(const ChestParameters& chest, int amount) {
    _chest = chest;
    amountText->SetTextDirectly(format("x{}", amount));
    amountText->object().setActive(amount > 1);
    ShowChest(chest.ChestType, chest.ConfigID());
}

void ChestCardUI::ShowChestInfoPopup() {
    publish(UIShowChestInfoPopupEvent{_chest});
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
}

void FreeChestCardUI::Awake() {
    on([this](const FreeChestsUpdatedEvent&) { ShowChestCardContent(); });
    on([this](const AdsRemovedUpdatedEvent&) { ShowChestCardContent(); });
}

void FreeChestCardUI::ShowChestCardContent() {
    if (!running() || !_freeChests) return;
    const int stored = _freeChests->GetFreeChestAmount();
    const bool needsVideo = stored == 0 && _freeChests->GetAdChestAmount() > 0;
    ShowChest(_freeChests->GetNextChest());
    activeCard->setActive(stored > 0);
    timerGroup->setActive(stored < _configService->NeedDynamicConfig<FreeChestSettings>().MaxStorableChests);
    nextTimerText->CountTo(_timeService->Now() + TimeSpan::FromSeconds(_freeChests->GetNextFreeChestInSeconds()));
    stateText->Set(LocID(stored > 0 ? "Free_rwygudh" : "Chest_Waiting"));
    freeChestAvailableGroup->setActive(!needsVideo);
    adGroup->setActive(needsVideo);
    notificationIcon->ShowWhatWaits(stored > 0, needsVideo, *_adsService);
}

void FreeChestCardUI::ShowFreeChestPopup() {
    publish(UIShowClaimFreeChestPopupEvent());
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
}

void PurchasableChestCardUI::SetChestCardContent(const PurchasableChestData& chest) {
    _chestData = chest;
    object().name = enumName(chest.ChestType);
    ShowChest(chest.ChestType);
    ShowCost();
}

void PurchasableChestCardUI::Awake() {
    on([this](const GiftedChestUpdatedEvent&) { ShowCost(); });
}

Asset<ChestRewardOverrideSettings> PurchasableChestCardUI::Gift() const {
    const auto gift = _store ? _store->GiftedChest() : Asset<ChestRewardOverrideSettings>();
    return gift && gift->ChestToReward == _chestData.ChestType ? gift : Asset<ChestRewardOverrideSettings>();
}

void PurchasableChestCardUI::ShowCost() {
    const bool isGift(Gift());
    chestCostEnoughText->Set(ChestPriceText(_chestData.GemCost, isGift));
    giftGroup->setActive(isGift);
}

void PurchasableChestCardUI::ShowPurchasableChestPopup() {
    const auto gift = Gift();
    publish(UIShowChestPurchasePopupEvent{
        {.ChestType = _chestData.ChestType, .FixedContents = gift}, _chestData.GemCost, bool(gift)});
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
}
