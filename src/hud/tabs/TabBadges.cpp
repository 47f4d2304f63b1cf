#include "hud/tabs/TabBadges.h"

#include "ads/api/AdMessages.h"
#include "ads/api/IAdsService.h"
#include "collections/api/IMetaWumbleBadges.h"
#include "collections/api/MetaWumbleMessages.h"
#include "core/config/ActiveCampaign.h"
#include "core/save/CurrencyMessages.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "engine/scene/prefab.h"
#include "hud/api/HudPanelIds.h"
#include "hud/tabs/HUDScreens.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/RefillMessages.h"
#include "rewards/api/StatMessages.h"
#include "rewards/cards/CardService.h"
#include "rewards/chests/ChestSettings.h"
#include "rewards/refills/FreeChestFactory.h"
#include "rewards/refills/StoreService.h"
#include "shop/api/IShopOffersInfo.h"
#include "ui/widgets/NotificationIcon.h"

CONTENT(TabBadges, hudScreens, shopNotificationIcon, cardsNotificationIcon, magicWumblesNotificationIcon,
        shopOfferGroup, shopTextGroup, shopText)

void TabBadges::Awake() {
    on([this](const AdsRemovedUpdatedEvent&) { SetStoreState(); });
    on([this](const FreeChestsUpdatedEvent&) { SetStoreState(); });
    on([this](const FreeGemsUpdatedEvent&) { SetStoreState(); });
    on([this](const GiftedChestUpdatedEvent&) { SetStoreState(); });
    on([this](const OffersUpdatedEvent&) { SetStoreState(); });
    on([this](const CardsUpdatedEvent&) { SetCardsState(); });
    on([this](const CardUpgradedEvent&) { SetCardsState(); });
    // Ignore gold: it changes all the time, but is not used to upgrade cards or Wumbles.
    on([this](const CurrencyUpdatedEvent& changed) {
        if (changed.Concerns(CurrencyTypes::Elixir)) SetCardsState();
        if (changed.Concerns(CurrencyTypes::Syrup)) SetMagicWumbleState();
    });
    on([this](const MetaWumblesUpdatedEvent&) { SetMagicWumbleState(); });
    on([this](const MetaWumbleUpgradedEvent&) { SetMagicWumbleState(); });
}

void TabBadges::Refresh() {
    SetStoreState();
    SetCardsState();
    SetMagicWumbleState();
}

bool TabBadges::HasFreeItem() const {
    // The gifted chest is a magic chest. The shop hides it while magic chests are locked remotely.
    const bool showsGift = _unlocks->CheckIsUnlocked(SystemUnlockingTypes::ChestsInStore) &&
                           _unlocks->CheckIsUnlocked(SystemUnlockingTypes::MagicStoreChest);
    return _freeChests->GetFreeChestAmount() > 0 || _store->GetStoredFreeGemsAmount() > 0 ||
           (showsGift && _store->GiftedChest());
}

bool TabBadges::HasOffers() const { return _offers && _offers->HasOffersInShop(); }

void TabBadges::SetStoreState() {
    if (!_unlocks || !_freeChests || !_store) return;
    const bool showsOffer = !HasFreeItem() && HasOffers();
    shopOfferGroup->setActive(showsOffer);
    shopTextGroup->setActive(HasFreeItem() || (showsOffer && !_activeCampaign->IsEvent()));
    if (HasFreeItem()) shopText->Set(LocID("Free_rwygudh"));
    UpdateStoreOfferTimer();
    ShowShopBadge();
}

void TabBadges::ShowShopBadge() {
    const bool hasVideoItem = _freeChests->GetAdChestAmount() > 0 || _store->GetStoredAdFreeGemsAmount() > 0;
    const bool isOpen = _unlocks->CheckIsUnlocked(SystemUnlockingTypes::Store);
    shopNotificationIcon->ShowWhatWaits(isOpen && HasFreeItem(), isOpen && hasVideoItem, *_adsService);
}

void TabBadges::UpdateStoreOfferTimer() {
    if (!HasOffers() || !_freeChests || !_store || HasFreeItem() || _activeCampaign->IsEvent()) return;
    shopText->SetTextDirectly(_offers->GetNextOfferExpires());
}

void TabBadges::SetCardsState() {
    if (!_unlocks || !_cards) return;
    ShowCollectionBadge(*cardsNotificationIcon, SystemUnlockingTypes::CardsScreen,
                        TollmarkPanelIds::CARD_COLLECTION_HUD_PANEL, int(_cards->GetUpgradableCards().size()),
                        _cards->ShouldShowNewCardsHUDBadge());
}

void TabBadges::SetMagicWumbleState() {
    if (!_unlocks || !_wumbles) return;
    ShowCollectionBadge(*magicWumblesNotificationIcon, SystemUnlockingTypes::MetaWumbles,
                        TollmarkPanelIds::METAWUMBLE_HUD_PANEL, _wumbles->CountUpgradableWumbles(),
                        _wumbles->ShouldShowNewWumbleHUDBadge());
}

void TabBadges::ShowCollectionBadge(NotificationIcon& badge, SystemUnlockingTypes system, PanelID tab, int upgradable,
                                    bool hasNew) {
    if (!_unlocks->CheckIsUnlocked(system) || hudScreens->ActivePanel() == tab) return badge.Hide();
    if (hasNew) return badge.ShowNotificationBadgeAsNewItems();
    if (upgradable > 0) return badge.ShowNotificationBadgeAsInfo(std::to_string(upgradable));
    badge.Hide();
}
