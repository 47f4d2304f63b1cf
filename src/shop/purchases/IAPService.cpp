#include "shop/purchases/IAPService.h"

#include <algorithm>

#include "analytics/api/AnalyticsInitialized.h"
#include "analytics/api/SDKLauncher.h"
#include "backend/client/ServerTime.h"
#include "core/application/ProgressCover.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/config/GlobalElementRegister.h"
#include "core/save/IPlayerDataService.h"
#include "core/text/NumberText.h"
#include "core/util/NetworkCheck.h"
#include "engine/base/log.h"
#include "engine/storage/preferences.h"
#include "events/api/ILTEService.h"
#include "level/api/LevelMessages.h"
#include "localisation/LocManager.h"
#include "outside/PurchaseAnalytics.h"
#include "presentation/input/GameStateService.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/granting/IRewardGrantingService.h"
#include "shop/api/PurchaseMessages.h"
#include "shop/api/ShopMessages.h"
#include "shop/offers/OfferData.h"
#include "shop/purchases/IAPSettings.h"
#include "shop/purchases/PlatformStore.h"
#include "shop/purchases/PurchaseDelivery.h"
#include "shop/purchases/PurchaseRestorer.h"
#include "shop/purchases/PurchasedRewards.h"
#include "shop/purchases/SubscriptionService.h"

static constexpr double coverLingers = 0.25;  // seconds from the store's answer; the disk works meanwhile
static constexpr int setUpAttempts = 11;
static constexpr double setUpPatience = 10;  // seconds; then the game begins without the store, which may still come

// Signs that the fonts lack.
static constexpr std::pair<std::string_view, std::string_view> SymbolConversionDict[] = {
    {"৳", "BDT"}, {"₨", "PKR"}, {"د.إ", "AED"}, {"฿", "THB"}, {"₴", "UAH"}};

void InstallPurchases(Scope& scope) {
    scope.service<PlatformStore>();
    scope.service<PurchaseDelivery>();
    scope.service<SubscriptionService>();
    scope.eager<IAPService>();
    scope.eager<PurchaseRestorer>();
}

IAPService::IAPService()
    : _iapSettings(_configService->GetGlobalConfig<IAPSettings>()),
      _allIapData(GlobalElementRegister::AllAssetsOfType<const IAPData>()),
      _patience(realSeconds(setUpPatience)) {
    on(_store->OnNonRequestedPurchase, &IAPService::OnNonRequestedPurchase);
    on(_store->OnSubscriptionUpdated, &IAPService::OnSubscriptionUpdated);
    on([this](const LevelLoadedEvent&) { run(OnLevelLoaded()); });
    _setUp = SetUpStore();
}

// The level's own services hear of it after this one, and some take no rewards before.
Task<> IAPService::OnLevelLoaded() {
    co_await endOfFrame();
    _loadedLevel = _rewardGrantingService.get();
    CatchUpWithTheStore();
}

DateTime IAPService::ServerTime() { return ServerTimeNow(); }

bool IAPService::StoreAvailable() const { return _store->IsAvailable(); }

Task<> IAPService::SetUpStore() {
    for (int attempt = 0; attempt < setUpAttempts; ++attempt) {
        if (!co_await _networkCheck->CheckNetworkReachable(true)) co_return;
        if (!AnalyticsInitialized::Initialized) co_await until([] { return *AnalyticsInitialized::Initialized; });
        try {
            Task<> setUp = _store->SetUp(&*_iapSettings.IAPCatalogue, callback(&IAPService::Translate));
            co_await _sdkLauncher->InitialiseSDK("IAP Store", "n/a", std::move(setUp));
            _subscriptions->RefreshSubscriptionChecks();
            CatchUpWithTheStore();  // if the game has begun without it
            co_return logInfo("{}", StoreAvailable() ? "Store initialised" : "Store is not available");
        } catch (const std::exception& error) {
            logError("IAPService _ {}", error.what());
        }
    }
}

void IAPService::CatchUpWithTheStore() {
    CheckAllPendingEvents();
    if (!_lookingAgain.running()) _lookingAgain = LookAgain();
    if (CanGrant()) OnReadyToGrant();
}

Task<> IAPService::WaitForInitialized() {
    const auto isOver = [this] { return !_setUp.running() || _patience.over(); };
    if (!isOver()) co_await until(isOver);
}

// What has no name of its own is called like the offer that sells it.
void IAPService::Translate(StoreListing& product) {
    product.PriceText = ForPlayers(std::move(product.PriceText));
    for (const IAPData* data : _allIapData) {
        if (data->ProductId() != product.Id && data->XsollaProductId() != product.Id) continue;
        LocID name = data->DisplayName;
        for (const OfferData* offer : GlobalElementRegister::AllAssetsOfType<const OfferData>()) {
            if (!name && std::ranges::count(offer->AllIAPData, data, &Asset<IAPData>::get)) name = offer->OfferTitle;
        }
        if (name) product.Title = LocManager::GetTextViaLocHashID({name});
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
        if (!IsPurchasing()) CatchUpWithTheStore();  // else the player would not press "Buy"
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
    const bool isForEvent = !request.forceMainGame && _activeCampaign->IsEvent() && _lteService;
    const Entry entry =
        _pendingEvents.Add({.Data = IAPPurchaseEvent{.IapID = iapData->name(),
                                                     .TimeOfPurchase = ServerTime() - TimeSpan::FromMinutes(1),
                                                     .LTEID = isForEvent ? _lteService->GetActiveLTEID() : "",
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
            ReportTransaction(*iapData, purchase, answer);
            _pendingEvents.Remove(entry);
        } else if (CanGrant() && !MustWaitForItsEvent(purchase, *iapData)) {
            co_await Deliver(iapData, *answer.Order, entry, {iapData->RewardGrantingType, request.sourcePosition},
                             request.OnPurchaseSuccessFul);
            isDelivered = true;
        }
    } catch (const std::exception& error) {
        logException(error);
    }
    entry->IsInWork = false;
    run(SyncPurchases());
    co_await lingering;
    if (!isAnswered) publish(UIShowPurchaseLatePopupEvent());  // it may be paid all the same
    if (!_lookingAgain.running()) _lookingAgain = LookAgain();
    co_return isDelivered;
}

// The one way to the player for all that the store has sold. Of an order that nobody has asked for there is no entry.
Task<> IAPService::Deliver(const IAPData* iapData, StoreOrder order, Entry entry, PurchaseGrant grant,
                           Callback<> onGranted) {
    auto* purchase = entry ? &std::get<IAPPurchaseEvent>(entry->Data) : nullptr;
    if (purchase) ReportOnce(*iapData, *purchase, order);
    if (const OneSave save = _delivery->Begin(order.OrderId, "PurchaseItem " + order.ProductId)) {
        // What was bought for an event that is over, or not for an event at all, belongs to the main game.
        grant.forceMainGame = _activeCampaign->IsEvent() && !(purchase && IsFromRunningEvent(*purchase));
        GrantIAP(*iapData, grant);
        onGranted();
        publish(IAPPurchasedEvent{iapData->IAPProduct->metaData.price});
        publish(PurchaseDeliveredEvent{iapData->name(),
                                       purchase ? std::optional(purchase->ProductParameters.name) : std::nullopt});
    }
    co_await ConfirmOnceSaved(order.OrderId, entry);
}

bool IAPService::IsFromRunningEvent(const IAPPurchaseEvent& purchase) const {
    return !purchase.LTEID.empty() && _lteService && _lteService->GetActiveLTECalendar().LTEID == purchase.LTEID &&
           _lteService->LTEState() == LTEStates::Active && _lteService->GetLTETimeInSeconds() > 0;
}

bool IAPService::MustWaitForItsEvent(const IAPPurchaseEvent& purchase, const IAPData& iapData) const {
    const bool belongsToAccount =
        IsAdFreeIAP(iapData) || _iapSettings.IsGemPack(iapData) || iapData.Gives(RewardTypes::PremiumBattlePass);
    return !belongsToAccount && !_activeCampaign->IsEvent() && IsFromRunningEvent(purchase);
}

void IAPService::ReportOnce(const IAPData& iapData, IAPPurchaseEvent& purchase, const StoreOrder& order) {
    if (purchase.IsValidated()) return;
    ReportTransaction(iapData, purchase, {.Order = order});
    purchase.Validated = IAPPurchaseEvent::ValidatedMark;
    _pendingEvents.SavePendingEvents();
}

void IAPService::ReportTransaction(const IAPData& iapData, const IAPPurchaseEvent& purchase,
                                   const StoreAnswer& answer) const {
    const std::optional<StoreOrder>& order = answer.Order;
    publish(TransactionAnalyticEvent{
        .TransactionClassification = purchase.TransactionClassificationType,
        .TransactionID = order ? order->OrderId : "Null",
        .TransactionMethod = TransactionMethodTypes::SINK,
        .TransactionCategory = order ? TransactionCategoryTypes::HARD : TransactionCategoryTypes::FAILEDIAP,
        .ProductDetails = {.ProductRef = StoreProductRef{iapData.ProductId()},
                           .IAPData = &iapData,
                           .PriceCurrencyCode = order ? order->CurrencyCode : "",
                           .ForcedPurchaseType = OfferPurchaseTypes::IAP},
        .ProductParameters = purchase.ProductParameters,
        .FailedReason = answer.Error});
}

// Either may be missing. When the disk fails both stay, and the next level or the next start tries again.
Task<> IAPService::ConfirmOnceSaved(std::string orderId, Entry entry) {
    if (entry) entry->IsInWork = true;
    const bool isSaved = co_await _delivery->IsOnTheDisk();
    if (entry) entry->IsInWork = false;
    if (!isSaved) co_return;
    if (!orderId.empty()) _store->Billing().Confirm(orderId);
    _pendingEvents.Remove(entry);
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

// Orders that the game has not asked for. Those of lasting products are restored instead.

void IAPService::OnNonRequestedPurchase(const IAPProduct* product, const StoreOrder& order) {
    const IAPData* iapData = product ? FindByProductId(order.ProductId) : nullptr;
    if (!iapData) {
        return logError("NonRequestedPurchase failure on IAP not found {} ({})", order.ProductId,
                        product ? product->ToString() : "");
    }
    if (iapData->Is(ProductType::Consumable)) run(GrantExternalPurchaseWhenReady(iapData, order));
}

Task<> IAPService::GrantExternalPurchaseWhenReady(const IAPData* iapData, StoreOrder order) {
    const std::string name = iapData->name();
    co_await until([&] { return !IsAwaitedByTheQueue(name, order) && !_activeCampaign->IsEvent() && IsPlayerIdle(); });
    co_await Deliver(iapData, order, nullptr, {.grantingType = iapData->RewardGrantingType});
}

bool IAPService::IsPlayerIdle() {
    return StoreAvailable() && CanGrant() && !IsPurchasing() && _gameStateService->IsOnMainHudAndNotInteracting(true);
}

// Granting.

bool IAPService::CanGrant() const { return bool(_loadedLevel); }

bool IAPService::IsAdFreeIAP(const IAPData& iapData) const {
    return _iapSettings.AdFreeIndexOf(iapData.name()).has_value();
}

void IAPService::GrantIAP(const IAPData& iapData, const PurchaseGrant& grant) {
    if (const std::optional<int> index = _iapSettings.AdFreeIndexOf(iapData.name()))
        _subscriptions->RecordAdFreePurchase(iapData, *index);
    GrantRewards(*_rewardGrantingService, RewardsIn(iapData.AllRewards), iapData.ProductId(), grant);
}
