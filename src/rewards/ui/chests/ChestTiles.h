#pragma once
#include <map>

#include "core/application/InjectFromLevel.h"
#include "engine/scene/scene.h"
#include "rewards/api/ChestPopupMessages.h"
#include "rewards/chests/PurchasableChestSettings.h"

class AddressableImage;
class ChestFactory;
class ConfigService;
class CountdownLabel;
class FreeChestFactory;
class IAdsService;
class ITimeService;
class NotificationIcon;
class StoreService;
class UILocLabelTextMesh;
struct ChestRewardOverrideSettings;
struct LocStruct;

// An open chest in two layers, so that something can stand in it (widget rewards/OpenChest).
class OpenChestUI : public Component {
public:
    void SetChestData(const std::string& frontAddress, const std::string& backAddress);

protected:
    Ref<AddressableImage> chestBackImage, chestFrontImage;  // either may be missing
};

// The base of all tiles of chests. It shows the chest's name, and the chest itself: closed or, without `chestImage`,
// open.
class ChestTile : public Component {
protected:
    void ShowChest(ChestTypes chestType, const std::string& campaign = "");

    Ref<UILocLabelTextMesh> chestRarityText;
    Ref<AddressableImage> chestImage;
    Ref<OpenChestUI> chestOpenUI;
    Ref<AddressableImage> backgroundImage;          // may be missing
    std::map<ChestTypes, std::string> backgrounds;  // used unless the campaign has a background of its own for chests

private:
    Inject<ConfigService> _configService;
    InjectFromLevel<ChestFactory> _chestFactory;
};

// A chest among the rewards of an offer (widget rewards/ChestTile). A tap says what it holds.
class ChestCardUI : public ChestTile {
public:
    void ShowChestCardContent(const ChestParameters& chest, int amount = 1);
    void SetRarityImageGroup(bool isShown) { rarityImageGroup->setActive(isShown); }
    void ShowChestInfoPopup();

protected:
    Ref<UILocLabelTextMesh> amountText;
    Ref<SceneObject> rarityImageGroup;

private:
    ChestParameters _chest;
};

// The shop's free chest (widget rewards/FreeChestTile). While the tile is seen, it keeps itself up to date.
class FreeChestCardUI : public ChestTile {
public:
    void ShowChestCardContent();
    void ShowFreeChestPopup();

protected:
    void Awake() override;
    void OnEnable() override { ShowChestCardContent(); }

    Ref<UILocLabelTextMesh> stateText;
    Ref<CountdownLabel> nextTimerText;
    Ref<SceneObject> timerGroup, freeChestAvailableGroup, activeCard, adGroup;
    Ref<NotificationIcon> notificationIcon;

private:
    Inject<ConfigService> _configService;
    Inject<IAdsService> _adsService;
    Inject<ITimeService> _timeService;
    InjectFromLevel<FreeChestFactory> _freeChests;
};

// A chest that the shop sells for gems (widget rewards/PurchasableChestTile).
class PurchasableChestCardUI : public ChestTile {
public:
    void SetChestCardContent(const PurchasableChestData& chest);
    void ShowPurchasableChestPopup();

protected:
    void Awake() override;

    Ref<UILocLabelTextMesh> chestCostEnoughText;
    Ref<SceneObject> giftGroup;  // shown while the chest is free

private:
    void ShowCost();
    Asset<ChestRewardOverrideSettings> Gift() const;  // the contents, if the tutorial gives this chest away

    PurchasableChestData _chestData;
    InjectFromLevel<StoreService> _store;
};

// "Free", or a number of gems with their icon.
LocStruct ChestPriceText(int gemCost, bool isFree);
