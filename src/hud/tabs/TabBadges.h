#pragma once
#include "core/application/InjectFromLevel.h"
#include "engine/scene/scene.h"
#include "ui/api/PanelID.h"

class ActiveCampaign;
class CardService;
class FreeChestFactory;
class HUDScreens;
class IAdsService;
class IMetaWumbleBadges;
class IShopOffersInfo;
class NotificationIcon;
class StoreService;
class SystemUnlockingService;
class UILocLabelTextMesh;
enum class SystemUnlockingTypes;

// Shows badges on the shop, card and Wumble tabs, for example when something is free, new or ready to upgrade.
class TabBadges : public Component {
public:
    void Refresh();
    void UpdateStoreOfferTimer();

protected:
    void Awake() override;

    Ref<HUDScreens> hudScreens;
    Ref<NotificationIcon> shopNotificationIcon, cardsNotificationIcon, magicWumblesNotificationIcon;
    Ref<SceneObject> shopOfferGroup, shopTextGroup;
    Ref<UILocLabelTextMesh> shopText;

private:
    void SetStoreState();
    void SetCardsState();
    void SetMagicWumbleState();
    bool HasFreeItem() const;
    bool HasOffers() const;
    void ShowShopBadge();
    void ShowCollectionBadge(NotificationIcon& badge, SystemUnlockingTypes system, PanelID tab, int upgradable,
                             bool hasNew);

    InjectFromLevel<SystemUnlockingService> _unlocks;
    InjectFromLevel<FreeChestFactory> _freeChests;
    InjectFromLevel<StoreService> _store;
    InjectFromLevel<IShopOffersInfo> _offers;
    InjectFromLevel<CardService> _cards;
    InjectFromLevel<IMetaWumbleBadges> _wumbles;
    Inject<IAdsService> _adsService;
    Inject<ActiveCampaign> _activeCampaign;
};
