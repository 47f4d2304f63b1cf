#include <algorithm>

#include "analytics/api/ClaimAnalyticEvent.h"
#include "core/config/ConfigService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "engine/base/error.h"
#include "engine/canvas/button.h"
#include "hud/api/HudMessages.h"
#include "rewards/refills/StoreService.h"
#include "shop/api/NotEnoughMessages.h"
#include "shop/api/PurchaseMessages.h"
#include "shop/api/ShopPanelIds.h"
#include "shop/offers/OffersService.h"
#include "shop/purchases/IAPSettings.h"
#include "shop/ui/cards/ProductCards.h"
#include "shop/ui/offers/OfferUIInfo.h"
#include "ui/lists/PooledItems.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"

namespace {
// Opens when the player is short of gems. Shows suitable gem packs, or one pack next to a special offer.
class NotEnoughGemsPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowNotEnoughGemsPopupEvent& shortfall);
    void UI_ShowShop();
    void UI_Leave() override;

protected:
    void OnHideCalled() override;

    Ref<Button> goToStoreButton;
    Ref<SceneObject> storeShortcutGroup, normalGemsGroup, offerGemsGroup;
    Ref<UILocLabelTextMesh> uiLocLabelTextMesh, gemsNeededText;
    Ref<PooledItems> iapGems;
    Ref<IAPGemCardUI> iAPGemCardUI;
    Ref<OfferUIInfo> offerUIInfo;

private:
    static constexpr size_t MostPacks = 3;
    std::vector<const IAPGemData*> PacksThatCover(int gems) const;
    void BuildOfferArea();
    void ShowPack(IAPGemCardUI& card, const IAPGemData& pack);
    void OnPurchased(std::string_view name);
    void ForgetOffer();

    Inject<ConfigService> _configService;
    InjectFromLevel<OffersService> _offerService;
    InjectFromLevel<StoreService> _store;
    InjectFromLevel<SystemUnlockingService> _unlocks;
    std::string _gemPurchaseSource;
    std::vector<const IAPGemData*> _packs;  // smallest first
    SharedOffer _selectedOfferInstance;
    std::string _offerName;  // a copy, because the offer may end during the purchase
    std::vector<std::string> _offersSeen;
    std::string _offersPurchased;
    bool _allowShortCutButtons = false, _storeOpened = false;
};

void NotEnoughGemsPopup::OnShowPopup(const UIShowNotEnoughGemsPopupEvent& shortfall) {
    _storeOpened = false;
    _offersPurchased.clear();
    _gemPurchaseSource = shortfall.PurchaseSource + "|NotEnoughGemsPopup";
    _allowShortCutButtons = !shortfall.HideStoreShortcut;
    storeShortcutGroup->setActive(_allowShortCutButtons);
    const int gemsNeeded = Truncate<int>(shortfall.GemsNeeded);
    gemsNeededText->Set(CurrencyText(CurrencyTypes::Gem, gemsNeeded));
    _packs = PacksThatCover(gemsNeeded);
    if (_offerService) _offerService->TryTriggerNewGemBridgeOffer(*_packs[0]->Data);
    BuildOfferArea();
    ShowPopup();
}

// Returns up to MostPacks packs with at least `gems` gems. If no pack has that many, returns only the largest one.
std::vector<const IAPGemData*> NotEnoughGemsPopup::PacksThatCover(int gems) const {
    std::vector<const IAPGemData*> packs;
    const IAPGemData* last = nullptr;
    for (const IAPGemData& pack : _configService->GetGlobalConfig<IAPSettings>().AllGemIAPsData) {
        if (!pack.ShowRegularIAP || pack.Data->IsEmpty()) continue;
        last = &pack;
        const double amount = pack.Data->AllRewards.at(0).GetRewardType<RewardCurrency>()->Amount;
        if (amount >= gems && packs.size() < MostPacks) packs.push_back(&pack);
    }
    if (!last) throw Error("The store sells no gems");
    if (packs.empty()) packs.push_back(last);
    return packs;
}

void NotEnoughGemsPopup::BuildOfferArea() {
    _offersSeen.clear();
    ForgetOffer();
    if (_offerService) _selectedOfferInstance = _offerService->TryGetActiveGemOffer(*_packs[0]->Data);
    if (_selectedOfferInstance) {
        _offerName = _selectedOfferInstance->OfferID();
        on(_selectedOfferInstance->OnOfferRemoved, &NotEnoughGemsPopup::BuildOfferArea);
        offerUIInfo->SetOfferData(_offerName, _gemPurchaseSource);
        offerUIInfo->OnPurchased = callback([this] { OnPurchased(_offerName); });
        ShowPack(*iAPGemCardUI, *_packs[0]);
        _offersSeen.push_back(_offerName);
    } else {
        iapGems->Fill(_packs, [this](IAPGemCardUI& card, const IAPGemData* pack) { ShowPack(card, *pack); });
    }
    const bool isOpen = _unlocks && _unlocks->CheckIsUnlocked(SystemUnlockingTypes::Store);
    offerGemsGroup->setActive(isOpen && _selectedOfferInstance);
    normalGemsGroup->setActive(isOpen && !_selectedOfferInstance);
    goToStoreButton->setInteractable(isOpen);
    const bool hasFreeGems = _store && _store->GetStoredFreeGemsAmount() > 0;
    uiLocLabelTextMesh->Set(LocID(!isOpen       ? "Shop_Locked_nsghpkk"
                                  : hasFreeGems ? "Shop_FreeGems"
                                                : "Shop_Visit_mqzakpl"));
}

void NotEnoughGemsPopup::ShowPack(IAPGemCardUI& card, const IAPGemData& pack) {
    card.SetContent(pack, OfferPurchaseTypes::IAP, _gemPurchaseSource);
    card.OnPurchased = callback([this](const IAPData& product) { OnPurchased(product.name()); });
    _offersSeen.emplace_back(pack.Data->name());
}

void NotEnoughGemsPopup::OnPurchased(std::string_view name) {
    _offersPurchased = name;
    UI_ClosePopup_Cancel();
}

void NotEnoughGemsPopup::ForgetOffer() {
    if (_selectedOfferInstance) off(_selectedOfferInstance->OnOfferRemoved, &NotEnoughGemsPopup::BuildOfferArea);
    _selectedOfferInstance = nullptr;
}

void NotEnoughGemsPopup::UI_ShowShop() {
    _storeOpened = true;
    UI_ClosePopup_Cancel();
    publish(UIShowShopEvent{.group = ShopGroups::Gems});
}

void NotEnoughGemsPopup::UI_Leave() {
    if (!IsShown()) return;
    UI_ClosePopup_Cancel();
    if (_allowShortCutButtons) publish(NotEnoughGemsDeclinedEvent());
}

void NotEnoughGemsPopup::OnHideCalled() {
    Json parameters = Json::object();
    Json& seen = parameters.set("OffersSeen", Json::list());
    for (const std::string& name : _offersSeen) seen.add(name);
    const bool hasBought = !_offersPurchased.empty();
    parameters.set("PopUpEngagement", hasBought ? "PURCHASED" : _storeOpened ? "STOREOPENED" : "CLOSED");
    if (hasBought) parameters.set("OfferPuchased", _offersPurchased);
    publish(ClaimAnalyticEvent{.TransactionMethod = TransactionMethodTypes::SINK,
                               .ClaimSource = _gemPurchaseSource + "|GemsPopupEngagement",
                               .ClaimSourceParameters = parameters});
    ForgetOffer();
}
}  // namespace

CONTENT(NotEnoughGemsPopup, BASE(UIPanel_Popup), goToStoreButton, storeShortcutGroup, normalGemsGroup, offerGemsGroup,
        uiLocLabelTextMesh, gemsNeededText, iapGems, iAPGemCardUI, offerUIInfo, ACTION(UI_ShowShop))
OPENED_BY(NotEnoughGemsPopup, POPUP_NOT_ENOUGH_GEMS, UIShowNotEnoughGemsPopupEvent)
