#pragma once
#include <map>

#include "core/application/InjectFromLevel.h"
#include "engine/animation/tween.h"
#include "rewards/refills/EventSalesDeadline.h"
#include "shop/api/IShopScreen.h"
#include "ui/HUDTabScreen.h"

class ActiveCampaign;
class ConfigService;
class FreeChestCardUI;
class IAdsService;
class Image;
class IPlayerDataService;
class OffersService;
class PinnedHeaders;
class PooledItems;
class PurchasableItemCardUI;
class ScrollView;
class ShopHeader;
class SystemUnlockingService;
class UILocLabelTextMesh;
class XsollaService;

// The shop tab: one long list of sections with cards. All sections are built when a level starts. Sections that change
// later are rebuilt at most once per frame.
class ShopScreen : public HUDTabScreen, public IShopScreen {
public:
    void OnInit() override;
    void OnLevelStarted() override;
    void OnEnter() override;
    void OnExit() override { _isEntered = false; }

    // These functions scroll the section to the top, or as far as the list allows. If the section is hidden, they
    // scroll to the start of the list.
    Task<> ScrollToGroup(ShopGroups group) override;
    Task<> ScrollToGroupOverTime(ShopGroups group, float seconds, float offset) override;

    void ShowXsollaInfoGraphic();

    SceneObject& ChestGroupParent() const;
    class FreeChestCardUI& FreeChestCardUI() const { return *freeChestCard; }
    PurchasableItemCardUI* CheapestPurchasableTimeSkipCardUI();  // null if none is for sale

protected:
    void Update() override { Refresh(); }

    Ref<ScrollView> scrollRect;
    Ref<PinnedHeaders> pinnedHeaders;
    std::map<ShopGroups, Ref<ShopHeader>> displayHeaders;  // one for every group except Top
    Ref<UILocLabelTextMesh> screenTitle;
    Ref<Image> screenHeaderBackground;

    Ref<SceneObject> specialOffers, xsollaBanner, removeAdsCard;
    std::string offerTemplate;                                      // default prefab, with an OfferUIInfo
    std::map<OfferTypes, std::string> specialOfferShopTilePrefabs;  // prefabs with a SpecialOfferShopTile, by type
    Ref<class FreeChestCardUI> freeChestCard;
    Ref<PooledItems> chests, gemPacks, xsollaGemPacks, consumables, elixirs, dareDiris;

private:
    void Refresh();
    void BuildSpecialOffers();
    void BuildOffers();
    void BuildGemPacks();
    void BuildChests();
    void BuildElixirs();
    void BuildConsumables();
    void BuildDareDiris();
    void AssignHeadings();
    void LayOut();
    float PositionOf(ShopGroups group) const;
    float DistanceBelowTop(ShopGroups group) const;
    void NoticeWebShop();

    Inject<ConfigService> _configService;
    Inject<IAdsService> _adsService;
    Inject<IPlayerDataService> _playerDataService;
    InjectFromLevel<ActiveCampaign> _activeCampaign;
    InjectFromLevel<SystemUnlockingService> _unlocks;
    InjectFromLevel<OffersService> _offersService;
    InjectFromLevel<XsollaService> _xsollaService;

    std::vector<Ref<SceneObject>> _offerViews;
    bool _areOffersStale = false, _areUnlocksStale = false;
    bool _isEntered = false;
    bool _isAfterDeadline = false;
    EventSalesDeadline _salesDeadline;
    Motion _scrolling;
};
