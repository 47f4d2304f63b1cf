#include "shop/ui/ShopScreen.h"

#include <algorithm>
#include <utility>

#include "ads/api/AdMessages.h"
#include "ads/api/IAdsService.h"
#include "analytics/api/ClaimAnalyticEvent.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/data/BattlePassSaveData.h"
#include "core/save/data/CohortingTrackingSaveData.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "core/util/SortStably.h"
#include "engine/animation/motions.h"
#include "engine/base/error.h"
#include "engine/base/need.h"
#include "engine/canvas/image.h"
#include "engine/canvas/label.h"
#include "engine/canvas/layout_group.h"
#include "engine/canvas/scroll_view.h"
#include "engine/canvas/texts.h"
#include "events/api/BattlePassMessages.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/visuals/UIPopupsSettings.h"
#include "rewards/refills/StoreSettings.h"
#include "rewards/ui/chests/ChestTiles.h"
#include "shop/api/ShopMessages.h"
#include "shop/offers/OffersService.h"
#include "shop/purchases/IAPSettings.h"
#include "shop/ui/ShopHeader.h"
#include "shop/ui/cards/ProductCards.h"
#include "shop/ui/offers/OfferUIInfo.h"
#include "shop/ui/offers/SpecialOfferShopTile.h"
#include "shop/web/GlobalXsollaSettings.h"
#include "shop/web/XsollaService.h"
#include "ui/api/PopupMessages.h"
#include "ui/lists/PinnedHeaders.h"
#include "ui/lists/PooledItems.h"
#include "ui/settings/UIScreensSettings.h"

CONTENT(ShopScreen, BASE(HUDTabScreen), scrollRect, pinnedHeaders, displayHeaders, screenTitle, screenHeaderBackground,
        specialOffers, xsollaBanner, removeAdsCard, offerTemplate, specialOfferShopTilePrefabs, freeChestCard, chests,
        gemPacks, xsollaGemPacks, consumables, elixirs, dareDiris, ACTION(ShowXsollaInfoGraphic))

static constexpr float WebShopIsNoticedWithin = 500;  // distance below the top of the viewport, in canvas units
static constexpr int MostChestsInARow = 4;

void ShopScreen::OnInit() {
    using enum ShopGroups;
    for (const ShopGroups group : {Chests, Gems, Elixir, Consumables, SpecialOffers, XsollaGems, DareDiri}) {
        if (!displayHeaders.contains(group)) throw Error("The shop has no header for {}", enumName(group));
    }
    on([this](const AdsRemovedUpdatedEvent&) { _areOffersStale = true; });
    on([this](const OffersUpdatedEvent&) { _areOffersStale = true; });
    on([this](const SystemsUpdatedEvent&) { _areOffersStale = _areUnlocksStale = true; });
    on([this](const IAPPurchasedEvent&) { _areUnlocksStale = true; });  // discounts end with the first purchase
    on([this](const BattlePassUpdatedEvent&) { _areUnlocksStale = true; });
    on(scrollRect->onScrolled, &ShopScreen::NoticeWebShop);
    on(Texts::current().onLanguageChanged, [this] {
        if (_unlocks) OnLevelStarted();  // number formats change too
    });
}

void ShopScreen::OnLevelStarted() {
    AssignHeadings();
    BuildGemPacks();
    _areOffersStale = _areUnlocksStale = true;
    Refresh();
}

void ShopScreen::OnEnter() {
    _isEntered = true;
    displayHeaders[ShopGroups::XsollaGems]->SetActive(_xsollaService && _xsollaService->IsAvailable());
    Refresh();
    LayOut();
}

void ShopScreen::Refresh() {
    const bool isAfterDeadline = _salesDeadline.HasPassed();
    if (std::exchange(_isAfterDeadline, isAfterDeadline) != isAfterDeadline) _areUnlocksStale = true;
    if (!(_areOffersStale || _areUnlocksStale) || !_unlocks) return;
    if (std::exchange(_areOffersStale, false)) BuildSpecialOffers();
    if (std::exchange(_areUnlocksStale, false)) {
        BuildElixirs();
        BuildConsumables();
        BuildChests();
        BuildDareDiris();
    }
    if (_isEntered) LayOut();
}

void ShopScreen::BuildSpecialOffers() {
    xsollaBanner->setActive(_configService->GetGlobalConfig<GlobalXsollaSettings>().ShowBannerInStore &&
                            _xsollaService && _xsollaService->IsAvailable());
    removeAdsCard->setActive(_unlocks->CheckIsUnlocked(SystemUnlockingTypes::RemoveAdsStoreIAP) &&
                             !_adsService->CheckHasRemovedAds());
    BuildOffers();
    displayHeaders[ShopGroups::SpecialOffers]->SetActive(xsollaBanner->active() || removeAdsCard->active() ||
                                                         !_offerViews.empty());
}

void ShopScreen::BuildOffers() {
    for (const Ref<SceneObject>& view : std::exchange(_offerViews, {})) view->destroy();
    if (!_offersService) return;
    for (const SharedOffer& offer : _offersService->OffersInShop()) {
        const auto tile = specialOfferShopTilePrefabs.find(offer->OfferData->OfferType);
        const bool hasTile = tile != specialOfferShopTilePrefabs.end();
        SceneObject& view = spawn(hasTile ? tile->second : offerTemplate, object().scope(), specialOffers.get());
        view.name = offer->OfferID();
        _offerViews.emplace_back(&view);
        if (hasTile)
            view.get<SpecialOfferShopTile>()->SetOfferData(offer);
        else
            view.get<OfferUIInfo>()->SetOfferData(view.name, SHOP_PURCHASE_SOURCE);
    }
}

void ShopScreen::BuildGemPacks() {
    gemPacks->Clear();
    xsollaGemPacks->Clear();
    for (const IAPGemData& pack : _configService->GetGlobalConfig<IAPSettings>().AllGemIAPsData) {
        if (pack.Data->IsEmpty()) continue;
        if (pack.ShowRegularIAP)
            gemPacks->Add<IAPGemCardUI>().SetContent(pack, OfferPurchaseTypes::IAP, SHOP_PURCHASE_SOURCE);
        if (pack.ShowXsollaIAP)
            xsollaGemPacks->Add<IAPGemCardUI>().SetContent(pack, OfferPurchaseTypes::Xsolla, SHOP_PURCHASE_SOURCE);
    }
}

// Distributes the tiles evenly over rows that fill the width of the list. A tile that is alone in its row takes half
// the width.
static void ShareRows(SceneObject& grid, int count, int mostInARow) {
    auto& layout = need(grid.get<LayoutGroup>());
    const int rows = (count + mostInARow - 1) / mostInARow, columns = (count + rows - 1) / rows;
    layout.setColumns(columns);
    for (int i = 0; i < count; ++i) {
        const auto inRow = float(std::max(2, std::min(columns, count - i / columns * columns)));
        grid.children()[i]->rectangle()->setWidth((grid.rectangle()->size().x + layout.spacing()) / inRow -
                                                  layout.spacing());
    }
}

void ShopScreen::BuildChests() {
    chests->Clear();
    if (_unlocks->CheckIsUnlocked(SystemUnlockingTypes::ChestsInStore) && !_isAfterDeadline) {
        for (const auto& chest : _configService->NeedDynamicConfig<PurchasableChestSettings>().AllPuchasableChests) {
            if (!chest.TieToSystemUnlock || _unlocks->CheckIsUnlocked(chest.SystemUnlockingType))
                chests->Add<PurchasableChestCardUI>().SetChestCardContent(chest);
        }
    }
    freeChestCard->ShowChestCardContent();
    const auto& headings = _configService->NeedDynamicConfig<UIScreensSettings>().ShopScreen_SectionHeadings;
    const bool haveWumbles =
        _activeCampaign->IsEvent() || _unlocks->CheckIsUnlocked(SystemUnlockingTypes::MagicStoreChest);
    displayHeaders[ShopGroups::Chests]->AssignInfo(haveWumbles ? Get(headings, ShopGroups::Chests).Info
                                                               : LocID("Tab_Cards"));
    ShareRows(chests->object(), 1 + chests->Count(), MostChestsInARow);
}

void ShopScreen::BuildElixirs() {
    elixirs->Clear();
    if (!_isAfterDeadline) {
        elixirs->Fill(
            _configService->NeedDynamicConfig<StoreSettings>().AllElixirStoreItems,
            [](PurchasableElixirCardUI& card, const GemPricedReward& entry) { card.SetElixirCardContent(entry); });
    }
    displayHeaders[ShopGroups::Elixir]->SetActive(elixirs->Count() > 0);
}

void ShopScreen::BuildConsumables() {
    consumables->Clear();
    if (_unlocks->CheckIsUnlocked(SystemUnlockingTypes::Consumables)) {
        consumables->Fill(
            _configService->NeedDynamicConfig<StoreSettings>().AllConsumableItems,
            [](PurchasableItemCardUI& card, const ConsumableSettingsData& entry) { card.SetContent(entry); });
    }
    displayHeaders[ShopGroups::Consumables]->SetActive(consumables->Count() > 0);
}

// Players who have never made a purchase see the discounted packs. Everyone else sees the regular ones.
void ShopScreen::BuildDareDiris() {
    const bool hasBought = _playerDataService->Section<CohortingTrackingSaveData>()->LifetimePurchaseCount > 0;
    dareDiris->Clear();
    for (const IAPDareDiriData& pack : _configService->GetGlobalConfig<IAPSettings>().AllDareDiriIAPsData) {
        if (pack.ShowRegularIAP && pack.Data->ShowDiscount != hasBought && !pack.Data->IsEmpty())
            dareDiris->Add<IAPDareDiriCardUI>().SetContent(pack, SHOP_PURCHASE_SOURCE);
    }
    displayHeaders[ShopGroups::DareDiri]->SetActive(dareDiris->Count() > 0);
    const auto& headings = _configService->NeedDynamicConfig<UIScreensSettings>().ShopScreen_SectionHeadings;
    const bool hasThemAnyway = _playerDataService->Section<BattlePassSaveData>()->IsPremium &&
                               !_unlocks->CheckIsForceLocked(SystemUnlockingTypes::BattlePass);
    displayHeaders[ShopGroups::DareDiri]->AssignInfo(!hasBought      ? LocID("ShopInfo_Doubled")
                                                     : hasThemAnyway ? LocID("ShopInfo_Sooner")
                                                                     : Get(headings, ShopGroups::DareDiri).Info);
}

SceneObject& ShopScreen::ChestGroupParent() const { return chests->object(); }

PurchasableItemCardUI* ShopScreen::CheapestPurchasableTimeSkipCardUI() {
    Refresh();
    return consumables->Count() > 0 ? &consumables->At<PurchasableItemCardUI>(0) : nullptr;
}

void ShopScreen::ShowXsollaInfoGraphic() {
    publish(ClaimAnalyticEvent{.ClaimSource = "XsollaStoreInfo"});
    publish(UIShowInfoPopupEvent{.ShowXsollaInfoGroup = true});
}

void ShopScreen::AssignHeadings() {
    const auto& looks = _configService->NeedDynamicConfig<UIScreensSettings>();
    for (const auto& [group, header] : displayHeaders) {
        const bool isWeb = group == ShopGroups::XsollaGems;
        const UIScreenStoreHeadingSettings heading = Get(looks.ShopScreen_SectionHeadings, group);
        header->AssignBackground(isWeb ? looks.Xsolla_SubheadersBackgroundImageId
                                       : looks.Shop_SubheadersBackgroundImageId);
        header->AssignFontMaterial(isWeb ? looks.Xsolla_SubtitlePanelTextMaterial : looks.SubtitlePanelTextMaterial);
        header->AssignTitle(heading.Title);
        header->AssignInfo(heading.Info);
    }
    screenTitle->Set(looks.ShopScreen_Title);
    screenHeaderBackground->setColor(looks.ScreenHeaderBackgroundColor);
    screenTitle->TextMesh().setMaterial(_configService->NeedDynamicConfig<UIPopupsSettings>().TitlePanelTextMaterial);
}

void ShopScreen::LayOut() {
    scrollRect->viewport().layOut();
    pinnedHeaders->UI_UpdateHeaders();
}

// Returns the distance from the top of the viewport down to the start of the section, in canvas units, so that it does
// not depend on the window size.
float ShopScreen::DistanceBelowTop(ShopGroups group) const {
    const Rectangle& place = *displayHeaders.at(group)->ParentGroup;
    return scrollRect->viewport().rect().top() - scrollRect->content().object().localPosition().y -
           place.object().localPosition().y - place.rect().top();
}

// Returns the normalised scroll position that puts the section at the top.
float ShopScreen::PositionOf(ShopGroups group) const {
    const float hidden = scrollRect->content().size().y - scrollRect->viewport().size().y;
    if (group == ShopGroups::Top || !displayHeaders.at(group)->IsActive() || hidden <= 0) return 1;
    return std::clamp(scrollRect->normalizedPosition().y - DistanceBelowTop(group) / hidden, 0.f, 1.f);
}

Task<> ShopScreen::ScrollToGroup(ShopGroups group) {
    _scrolling.stop();
    scrollRect->setVelocity({});
    scrollRect->setVerticalPosition(PositionOf(group));
    pinnedHeaders->UI_UpdateHeaders();
    NoticeWebShop();
    co_return;
}

Task<> ShopScreen::ScrollToGroupOverTime(ShopGroups group, float seconds, float) {
    if (seconds <= 0) co_return;
    _scrolling.stop();
    scrollRect->setVelocity({});
    const float from = scrollRect->normalizedPosition().y, to = PositionOf(group);
    _scrolling = tween(*this, {seconds, Ease::Linear}, 0.f, 1.f, [this, from, to](float t) {
        scrollRect->setVerticalPosition(lerp(from, to, t * t * (3 - 2 * t)));
    });
    co_await endOf(_scrolling);
}

// Cancels the web shop reminder once the player has scrolled to the web shop section.
void ShopScreen::NoticeWebShop() {
    if (!_isEntered || !_xsollaService || !displayHeaders[ShopGroups::XsollaGems]->IsActive()) return;
    if (DistanceBelowTop(ShopGroups::XsollaGems) < WebShopIsNoticedWithin) _xsollaService->ResetXsollaPopups();
}
