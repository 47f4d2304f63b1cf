// What IAPService does with the entries of its queue.

#include <algorithm>

#include "core/config/ActiveCampaign.h"
#include "core/save/PlayerDataService.h"
#include "engine/base/log.h"
#include "events/api/ILTEService.h"
#include "presentation/input/GameStateService.h"
#include "rewards/granting/IRewardGrantingService.h"
#include "shop/api/OfferMessages.h"
#include "shop/api/PurchaseMessages.h"
#include "shop/api/ShopMessages.h"
#include "shop/purchases/IAPService.h"
#include "shop/purchases/IAPSettings.h"
#include "shop/purchases/PlatformStore.h"
#include "shop/purchases/PurchaseDelivery.h"
#include "shop/purchases/PurchasedRewards.h"
#include "shop/purchases/SubscriptionService.h"

static constexpr TimeSpan pendingPurchaseLasts = TimeSpan::FromDays(4);

void IAPService::CheckAllPendingEvents() {
    if (!CanGrant()) return;
    std::vector<Entry> entries = _pendingEvents.Entries();
    std::ranges::sort(entries, {}, [](const Entry& entry) { return entry->Data.index(); });
    for (const Entry& entry : entries) {
        if (entry->IsInWork) continue;
        try {
            std::visit([&](auto& event) { Process(entry, event); }, entry->Data);
        } catch (const std::exception& error) {
            logError("Failed to process pending event '{}'\n{}", entry->ToString(), error.what());
        }
    }
}

// When an answer has broken off, the store knows soon whether it was paid, but maybe not at once. What comes while the
// player is free is shown like any other purchase.
Task<> IAPService::LookAgain() {
    const auto isLeft = [](const Entry& entry) { return entry->Data.index() == 0; };
    for (double pause = 1; std::ranges::any_of(_pendingEvents.Entries(), isLeft); pause = std::min(2 * pause, 300.)) {
        co_await realSeconds(pause);
        co_await until([this] { return IsPlayerFree(); });
        CheckAllPendingEvents();
    }
}

bool IAPService::IsPlayerFree() {
    return IsPlayerIdle() ||
           (CanGrant() && !IsPurchasing() && _gameStateService->CurrentGameState() == GameStateTypes::Store);
}

void IAPService::Process(const Entry& entry, IAPPurchaseEvent& purchase) {
    if (!StoreAvailable()) return;
    logInfo("Purchase Restoring: Pending Purchase Checking");
    if (!_lteService) return;
    const IAPData* iapData = FindIAPData(purchase.IapID);
    if (!iapData) return logError("Purchase Restoring: Cant find iap data {}", purchase.IapID);
    if (const StoreOrder* order = FindPendingOrder(purchase, *iapData)) {
        ReportOnce(*iapData, purchase, *order);
        if (MustWaitForItsEvent(purchase, *iapData))
            return logInfo("Purchase Restoring: Active LTE Matches IAP LTE ID but we are in the maingame");
        logInfo("Purchase Restoring: Transation Restored For {}! Purchase: {}", purchase.IapID,
                purchase.TimeOfPurchase.ToIsoText());
        const auto type = IsPlayerFree() ? iapData->RewardGrantingType : RewardGrantingTypes::DirectNoVisuals;
        run(Deliver(iapData, *order, entry, {.grantingType = type}));
        return run(SyncPurchases());
    }
    // An order that is still open then is delivered as one that nobody has asked for.
    if (purchase.MarkToRemove || purchase.TimeOfPurchase <= ServerTime() - pendingPurchaseLasts)
        _pendingEvents.Remove(entry);
}

// Null when nothing was paid, as far as the store knows. Its latest order may be an earlier one that has arrived.
const StoreOrder* IAPService::FindPendingOrder(IAPPurchaseEvent& purchase, const IAPData& iapData) const {
    const std::string productId = iapData.ProductId();
    if (!_store->GetProduct(productId)) {
        purchase.MarkToRemove = true;
        logError("Purchase Restoring: Can not find Product for {}", productId);
        return nullptr;
    }
    const StoreOrder* order = _store->Billing().CompletedPurchase(productId);
    if (!order || order->Time < purchase.TimeOfPurchase.Ticks()) return nullptr;
    const bool mayBeEarlier = iapData.Is(ProductType::Consumable) && !purchase.IsValidated();
    return mayBeEarlier && _delivery->IsDelivered(order->OrderId) ? nullptr : order;
}

bool IAPService::IsAwaitedByTheQueue(const std::string& iapID, const StoreOrder& order) const {
    const StoreOrder* latest = _store->Billing().CompletedPurchase(order.ProductId);
    if (!latest || latest->OrderId != order.OrderId) return false;
    return std::ranges::any_of(_pendingEvents.Entries(), [&](const Entry& entry) {
        const auto* purchase = std::get_if<IAPPurchaseEvent>(&entry->Data);
        return purchase && purchase->IapID == iapID && order.Time >= purchase->TimeOfPurchase.Ticks();
    });
}

void IAPService::Process(const Entry& entry, IAPGrantEvent& grant) {
    const IAPProduct* product = _store->GetProduct(grant.ProductId);
    if (!product) return logError("Unable to locate the IAP Product with the ID '{}'", grant.ProductId);
    if (grant.DeliveryId.empty()) {
        grant.DeliveryId = "GRANT." + PlayerDataService::GenerateUniqueId(12);
        _pendingEvents.SavePendingEvents();
    }
    if (const OneSave save = _delivery->Begin(grant.DeliveryId, "Granted Items")) {
        GrantRewards(*_rewardGrantingService, RewardsIn(grant.Rewards), grant.ProductId,
                     {.grantingType = grant.GrantingType, .forceMainGame = grant.ForceMainGame});
        if (product->productType == ProductType::Subscription) publish(SubscriptionUpdatedEvent());
    }
    run(ConfirmOnceSaved("", entry));
}

void IAPService::Process(const Entry& entry, const IAPRevokeEvent& revoke) {
    const IAPData* iapData = FindByProductId(revoke.ProductId);
    if (!iapData) {
        return logError("Unable to find the IAPData asset that corresponds to {} when processing revoke",
                        revoke.ProductId);
    }
    if (!StoreAvailable()) return;  // only the store knows when it has ended
    {
        const OneSave save(SaveGameEvent{.ForceSave = true, .Source = "Revoked Items"});
        Revoke(*iapData);
    }
    run(ConfirmOnceSaved("", entry));
}

void IAPService::OnSubscriptionUpdated(const IAPProduct& product, const SubscriptionInformation& information,
                                       SubscriptionState) {
    logInfo("[IAPService] {} -> {}", product.ToString(), NameOf(information.State));
    if (information.State != SubscriptionState::Expired) return;
    _pendingEvents.Add({IAPRevokeEvent{product.GetProductIdForPlatform()}});
    CheckAllPendingEvents();
}

void IAPService::Revoke(const IAPData& iapData) {
    const bool staysAdFree = _subscriptions->HasPurchasedAdFreeIAP();  // by another product, or by this one anew
    for (const RewardHolder& reward : iapData.AllRewards) {
        if (reward.RewardData && !(staysAdFree && reward.RewardType == RewardTypes::RemoveAds))
            _rewardGrantingService->RevokeReward(*reward.RewardData);
    }
    if (iapData.Is(ProductType::Subscription)) _subscriptions->RecordEnd(iapData);
}
