#include "shop/purchases/IAPService.h"

#include <algorithm>

#include "backend/client/ServerTime.h"
#include "core/application/ProgressCover.h"
#include "core/config/ConfigService.h"
#include "core/config/GlobalElementRegister.h"
#include "core/text/NumberText.h"
#include "engine/base/log.h"
#include "localisation/LocManager.h"
#include "outside/PurchaseAnalytics.h"
#include "shop/api/PurchaseMessages.h"
#include "shop/purchases/IAPSettings.h"
#include "shop/purchases/InterruptedPurchases.h"
#include "shop/purchases/PlatformStore.h"
#include "shop/purchases/ProductGranter.h"
#include "shop/purchases/PurchaseDelivery.h"
#include "shop/purchases/PurchaseRestorer.h"
#include "shop/purchases/SubscriptionService.h"

static constexpr double coverLingers = 0.25;  // seconds from the store's answer; the disk works meanwhile
static constexpr double setUpPatience = 10;   // seconds; then the game begins without the store, which may still come

// Signs that the fonts lack.
static constexpr std::pair<std::string_view, std::string_view> SymbolConversionDict[] = {
    {"৳", "BDT"}, {"₨", "PKR"}, {"د.إ", "AED"}, {"฿", "THB"}, {"₴", "UAH"}};

void InstallPurchases(Scope& scope) {
    scope.service<PlatformStore>();
    scope.service<PurchaseDelivery>();
    scope.service<SubscriptionService>();
    scope.service<PendingPurchaseQueue>();
    scope.service<ProductGranter>();
    scope.eager<IAPService>();
    // In this order: a purchase that the queue brings counts for its offer, and one that is restored does not.
    scope.eager<InterruptedPurchases>();
    scope.eager<PurchaseRestorer>();
}

IAPService::IAPService()
    : _allIapData(GlobalElementRegister::AllAssetsOfType<const IAPData>()), _patience(realSeconds(setUpPatience)) {
    _setUp = SetUpStore();
}

Task<> IAPService::SetUpStore() {
    const auto& settings = _configService->GetGlobalConfig<IAPSettings>();
    if (!co_await _store->Open(&*settings.IAPCatalogue, callback(&IAPService::Translate))) co_return;
    _subscriptions->RefreshSubscriptionChecks();
    _granter->CatchUp();  // if the game has begun without it
    logInfo("{}", StoreAvailable() ? "Store initialised" : "Store is not available");
}

bool IAPService::StoreAvailable() const { return _store->IsAvailable(); }

Task<> IAPService::WaitForInitialized() {
    const auto isOver = [this] { return !_setUp.running() || _patience.over(); };
    if (!isOver()) co_await until(isOver);
}

void IAPService::Translate(StoreListing& product) {
    product.PriceText = ForPlayers(std::move(product.PriceText));
    for (const IAPData* data : _allIapData) {
        if (data->ProductId() != product.Id && data->XsollaProductId() != product.Id) continue;
        if (const LocID name = data->GetLabel().Name) product.Title = LocManager::GetTextViaLocHashID({name});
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

// Buying.

// The service owns the purchase, because the grant may rebuild the very card that waits for it.
Task<bool> IAPService::PurchaseItem(const IAPData& iapData, PurchaseRequest request) {
    const bool isRefused = IsPurchasing() || HasPurchasedIAP(iapData);
    if (!isRefused) {
        _purchase = RunPurchase(&iapData, std::move(request));
    } else {
        logInfo("Purchase Failed {}", IsPurchasing() ? "Another one is running" : "Product has already been bought");
        if (!IsPurchasing()) _granter->CatchUp();  // else the player would not press "Buy"
    }
    return AwaitPurchase(isRefused);
}

Task<bool> IAPService::AwaitPurchase(bool isRefused) { co_return !isRefused && co_await _purchase; }

Task<bool> IAPService::RunPurchase(const IAPData* iapData, PurchaseRequest request) {
    const ProgressCover cover;
    logInfo("Purchase process started");
    if (StoreAvailable() && !_store->GetProduct(iapData->ProductId()))
        logError("Failed to find product with ID {}", iapData->ProductId());
    // What is meant for the main game must not end with the event from which the player happens to buy it.
    const PendingPurchaseQueue::Entry entry =
        _pendingEvents->Add({.Data = IAPPurchaseEvent{.IapID = iapData->name(),
                                                      .TimeOfPurchase = ServerTimeNow() - TimeSpan::FromMinutes(1),
                                                      .LTEID = request.forceMainGame ? "" : _granter->PlayedEvent(),
                                                      .TransactionClassificationType = request.classification,
                                                      .ProductParameters = request.productParameters},
                             .IsInWork = true});
    auto& purchase = std::get<IAPPurchaseEvent>(entry->Data);
    bool isDelivered = false, isAnswered = false;
    Seconds lingering = realSeconds(0);
    try {
        const StoreAnswer answer = co_await _store->Billing().Buy(iapData->ProductId());
        isAnswered = true;
        lingering = realSeconds(coverLingers);
        logInfo("Purchase successful: {}", answer.Order.has_value());
        if (!answer.Order) {
            purchase.Report(*iapData, answer);
            _pendingEvents->Remove(entry);
        } else if (_granter->CanGrant() && _granter->Deliver(*iapData, *answer.Order, &purchase,
                                                             {iapData->RewardGrantingType, request.sourcePosition},
                                                             request.OnPurchaseSuccessFul)) {
            co_await _granter->ConfirmOnceSaved(answer.Order->OrderId, entry);
            isDelivered = true;
        }
    } catch (const std::exception& error) {
        logException(error);
    }
    entry->IsInWork = false;
    run(SyncPurchases());
    co_await lingering;
    if (!isAnswered) publish(UIShowPurchaseLatePopupEvent());  // it may be paid all the same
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
