#include "shop/purchases/IAPService.h"

#include <algorithm>

#include "backend/client/ServerTime.h"
#include "core/application/ScopedProgressPopup.h"
#include "core/config/ConfigService.h"
#include "core/config/GlobalElementRegister.h"
#include "core/text/NumberText.h"
#include "engine/base/log.h"
#include "localisation/LocManager.h"
#include "outside/PurchaseAnalytics.h"
#include "shop/api/PurchaseMessages.h"
#include "shop/purchases/DeliveredOrderLedger.h"
#include "shop/purchases/IAPSettings.h"
#include "shop/purchases/InterruptedPurchaseFinisher.h"
#include "shop/purchases/PlatformStore.h"
#include "shop/purchases/ProductGranter.h"
#include "shop/purchases/PurchaseRestorer.h"
#include "shop/purchases/SubscriptionService.h"

// The minimum time for which the progress popup stays open after the store has responded, in seconds.
static constexpr double coverLingers = 0.25;
// How long the game waits for the store, in seconds. Then it starts without the store, which may still connect later.
static constexpr double setUpPatience = 10;
// If no order has arrived after this time, the purchase counts as unpaid, and the product can be bought again.
static constexpr TimeSpan orderMayBeLate = TimeSpan::FromMinutes(15);

// Currency symbols that are missing from the fonts, with the codes shown instead.
static constexpr std::pair<std::string_view, std::string_view> SymbolConversionDict[] = {
    {"৳", "BDT"}, {"₨", "PKR"}, {"د.إ", "AED"}, {"฿", "THB"}, {"₴", "UAH"}};

void InstallPurchases(Scope& scope) {
    scope.service<PlatformStore>();
    scope.service<DeliveredOrderLedger>();
    scope.service<SubscriptionService>();
    scope.service<PendingPurchaseQueue>();
    scope.service<ProductGranter>();
    scope.eager<IAPService>();
    // Register InterruptedPurchaseFinisher before PurchaseRestorer, so that it handles pending orders first. Its
    // deliveries count towards offers, but restored purchases do not.
    scope.eager<InterruptedPurchaseFinisher>();
    scope.eager<PurchaseRestorer>();
}

IAPService::IAPService()
    : _allIapData(GlobalElementRegister::AllAssetsOfType<const IAPData>()), _patience(realSeconds(setUpPatience)) {
    _setUp = SetUpStore();
}

Task<> IAPService::SetUpStore() {
    const auto& settings = _configService->GetGlobalConfig<IAPSettings>();
    if (!co_await _store->SetUpWithRetries(&*settings.IAPCatalogue, callback(&IAPService::Translate))) co_return;
    _subscriptions->RefreshSubscriptionChecks();
    _granter->CatchUp();  // the game may have started before the store was ready
    logInfo("{}", StoreAvailable() ? "Store initialised" : "Store is not available");
}

bool IAPService::StoreAvailable() const { return _store->IsAvailable(); }

Task<> IAPService::WaitForInitialized() {
    const auto isOver = [this] { return !_setUp.running() || _patience.over(); };
    if (!isOver()) co_await until(isOver);
}

Task<> IAPService::WaitForStore() {
    if (!StoreAvailable()) co_await until([this] { return StoreAvailable(); });
}

void IAPService::Translate(StoreProductListing& listing) {
    listing.PriceText = ForPlayers(std::move(listing.PriceText));
    for (const IAPData* data : _allIapData) {
        if (data->ProductId() != listing.Id && data->XsollaProductId() != listing.Id) continue;
        if (const LocID name = data->GetLabel().Name) listing.Title = LocManager::GetTextViaLocHashID({name});
    }
}

const IAPData* IAPService::FindIAPData(std::string_view name) const {
    const auto found = std::ranges::find(_allIapData, name, &IAPData::name);
    return found == _allIapData.end() ? nullptr : *found;
}

const IAPData* IAPService::FindByProductId(std::string_view productId) const {
    const auto found = std::ranges::find(_allIapData, productId, &IAPData::ProductId);
    return found == _allIapData.end() || productId.empty() ? nullptr : *found;
}

Task<std::optional<float>> IAPService::GetIAPPrice(std::string productId) {
    co_await WaitForInitialized();
    const IAPProduct* product = _store->GetProduct(productId);
    co_return product ? std::optional(product->GetOverridableMetaData().price) : std::nullopt;
}

Task<std::string> IAPService::GetIAPPriceString(std::string productId) {
    co_await WaitForInitialized();
    const IAPProduct* product = _store->GetProduct(productId);
    if (!product) co_return NO_PRICE;
    std::string price = ForPlayers(product->GetOverridableMetaData().priceString);
    for (const auto& [sign, code] : SymbolConversionDict) {
        for (size_t at; (at = price.find(sign)) != price.npos;) price.replace(at, sign.size(), code);
    }
    co_return price;
}

bool IAPService::HasPurchasedIAP(const IAPData& iapData) const { return _store->HasPurchased(iapData); }

// Returns whether a player who buys both products would pay twice for the same thing: the battle pass, ad removal, a
// pet outfit, or a product with a purchase limit.
static bool areHadOnce(const IAPData& bought, const IAPData& wanted) {
    for (const RewardTypes kind : {RewardTypes::PremiumBattlePass, RewardTypes::RemoveAds}) {
        if (bought.Gives(kind) && wanted.Gives(kind)) return true;
    }
    return &bought == &wanted && (bought.PurchaseLimit > 0 || bought.Gives(RewardTypes::PetOutfit));
}

// Returns whether buying the product might make the player pay twice for the same thing. The outcome of a recent
// purchase is unknown if the store did not respond or the game was killed.
bool IAPService::MayBePaidAlready(const IAPData& iapData) const {
    return std::ranges::any_of(_pendingEvents->Entries(), [&](const PendingPurchaseQueue::Entry& entry) {
        const auto* purchase = std::get_if<IAPPurchaseEvent>(&entry->Data);
        const IAPData* bought = purchase && !purchase->IsValidated() ? FindIAPData(purchase->IapID) : nullptr;
        if (!bought || !areHadOnce(*bought, iapData)) return false;
        const TimeSpan passed = ServerTimeNow() - purchase->TimeOfPurchase;
        return passed.Ticks >= 0 && passed < orderMayBeLate;
    });
}

// The service owns the purchase task, because granting the rewards may rebuild the shop card that awaits it.
Task<bool> IAPService::PurchaseItem(const IAPData& iapData, PurchaseContext context) {
    bool isRefused = true;
    if (IsPurchasing()) {
        logInfo("Purchase Failed Another one is running");
    } else if (HasPurchasedIAP(iapData) || MayBePaidAlready(iapData)) {
        logInfo("Purchase Failed Product has already been bought");
        _granter->CatchUp();  // there may be a paid order that has not been delivered yet
        if (MayBePaidAlready(iapData)) publish(UIShowPurchaseLatePopupEvent());
    } else {
        isRefused = false;
        _purchase = RunPurchase(&iapData, std::move(context));
    }
    return AwaitPurchase(isRefused);
}

Task<bool> IAPService::AwaitPurchase(bool isRefused) { co_return !isRefused && co_await _purchase; }

Task<bool> IAPService::RunPurchase(const IAPData* iapData, PurchaseContext context) {
    const ScopedProgressPopup progress;
    logInfo("Purchase process started");
    const bool isWithdrawn = StoreAvailable() && !_store->GetProduct(iapData->ProductId());
    if (isWithdrawn) logError("Failed to find product with ID {}", iapData->ProductId());
    // A purchase for the main game has no event id. Otherwise its rewards would go to the current event.
    const PendingPurchaseQueue::Entry entry =
        _pendingEvents->Add({.Data = IAPPurchaseEvent{.IapID = iapData->name(),
                                                      .TimeOfPurchase = ServerTimeNow() - TimeSpan::FromMinutes(1),
                                                      .LTEID = context.forceMainGame ? "" : _granter->PlayedEvent(),
                                                      .TransactionClassificationType = context.classification,
                                                      .ProductParameters = context.productParameters},
                             .IsInWork = true});
    auto& purchase = std::get<IAPPurchaseEvent>(entry->Data);
    bool isDelivered = false, isAnswered = false;
    WaitForSeconds lingering = realSeconds(0);
    try {
        StorePurchaseResult result{.Error = "ProductUnavailable"};
        if (!isWithdrawn) result = co_await _store->Billing().Buy(iapData->ProductId());
        isAnswered = true;
        lingering = realSeconds(coverLingers);
        logInfo("Purchase successful: {}", result.Order.has_value());
        if (!result.Order) {
            purchase.Report(*iapData, result);
            _pendingEvents->Remove(entry);
        } else if (_granter->CanGrant() && _granter->Deliver(*iapData, *result.Order, &purchase,
                                                             {iapData->RewardGrantingType, context.sourcePosition},
                                                             context.OnPurchaseSuccessFul)) {
            co_await _granter->ConfirmOnceSaved(result.Order->OrderId, entry);
            isDelivered = true;
        }
    } catch (const std::exception& error) {
        logException(error);
    }
    entry->IsInWork = false;
    run(SyncPurchases());
    co_await lingering;
    if (!isAnswered) publish(UIShowPurchaseLatePopupEvent());  // the payment may have gone through anyway
    OnPurchaseEnded();
    co_return isDelivered;
}

Task<> IAPService::SyncPurchases() {
    for (int pass = 0; pass < 3; ++pass) {
        logInfo("Qonversion purchases synced");
        try {
            _purchaseAnalytics->SyncPurchases();
        } catch (const std::exception& error) {
            logWarning("Qonversion called with error: {}", error.what());
        }
        co_await realSeconds(1);
    }
}
