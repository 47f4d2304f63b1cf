#pragma once
#include "core/application/FromLevel.h"
#include "engine/scene/scene.h"
#include "ui/api/PanelID.h"

class ActiveCampaign;
class CardService;
class FreeChestFactory;
class HUDScreens;
class IAdsService;
class IMetaWumbleBadges;
class IOffersService;
class NotificationIcon;
class StoreService;
class SystemUnlockingService;
class UILocLabelTextMesh;
enum class SystemUnlockingTypes;

// Shows a badge on the tabs of the shop, the cards and the Wumbles when something waits there.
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

    FromLevel<SystemUnlockingService> _unlocks;
    FromLevel<FreeChestFactory> _freeChests;
    FromLevel<StoreService> _store;
    FromLevel<IOffersService> _offers;
    FromLevel<CardService> _cards;
    FromLevel<IMetaWumbleBadges> _wumbles;
    Inject<IAdsService> _adsService;
    Inject<ActiveCampaign> _activeCampaign;
};
