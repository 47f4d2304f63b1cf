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

// An open chest, with a back and a front layer so that something can be shown inside it (widget rewards/OpenChest).
class OpenChestUI : public Component {
public:
    void SetChestData(const std::string& frontAddress, const std::string& backAddress);

protected:
    Ref<AddressableImage> chestBackImage, chestFrontImage;  // either may be null
};

// Base class for chest tiles. Shows the chest's name, and the closed chest in `chestImage`. Without a `chestImage`,
// shows the open chest in `chestOpenUI`.
class ChestTile : public Component {
protected:
    void ShowChest(ChestTypes chestType, const std::string& campaign = "");

    Ref<UILocLabelTextMesh> chestRarityText;
    Ref<AddressableImage> chestImage;
    Ref<OpenChestUI> chestOpenUI;
    Ref<AddressableImage> backgroundImage;          // may be null
    std::map<ChestTypes, std::string> backgrounds;  // ignored if the campaign has its own background for chests

private:
    Inject<ConfigService> _configService;
    InjectFromLevel<ChestFactory> _chestFactory;
};

// A chest in an offer (widget rewards/ChestTile). A tap previews its contents.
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

// The shop's free chest (widget rewards/FreeChestTile). The tile updates itself while it is visible.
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
    // Returns the fixed contents if the tutorial gives this chest away, otherwise null.
    Asset<ChestRewardOverrideSettings> Gift() const;

    PurchasableChestData _chestData;
    InjectFromLevel<StoreService> _store;
};

// Returns "Free", or the gem icon and the price.
LocStruct ChestPriceText(int gemCost, bool isFree);
