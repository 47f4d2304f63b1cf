#include "shop/purchases/InterruptedPurchaseFinisher.h"

#include <algorithm>

#include "backend/client/ServerTime.h"
#include "core/config/ActiveCampaign.h"
#include "core/save/PlayerDataService.h"
#include "core/save/data/IAPSaveData.h"
#include "engine/base/log.h"
#include "engine/base/scoped_flag.h"
#include "rewards/granting/IRewardGrantingService.h"
#include "shop/api/OfferMessages.h"
#include "shop/purchases/DeliveredOrderLedger.h"
#include "shop/purchases/IAPData.h"
#include "shop/purchases/IAPService.h"
#include "shop/purchases/PlatformStore.h"
#include "shop/purchases/ProductGranter.h"
#include "shop/purchases/PurchasedRewards.h"
#include "ui/NewsScheduler.h"

static constexpr TimeSpan pendingPurchaseLasts = TimeSpan::FromDays(4);

InterruptedPurchaseFinisher::InterruptedPurchaseFinisher() {
    on(_granter->OnReadyToGrant, &InterruptedPurchaseFinisher::CheckAllPendingEvents);
    on(_granter->OnReadyToGrant, &InterruptedPurchaseFinisher::TakeMissingOrders);
    on(_granter->OnReadyToGrant, &InterruptedPurchaseFinisher::AnnounceUnrequested);
    on(_iapService->OnPurchaseEnded, &InterruptedPurchaseFinisher::KeepLooking);
    on(_iapService->OnPurchaseEnded, &InterruptedPurchaseFinisher::AnnounceUnrequested);
    on(_store->OnNonRequestedPurchase, &InterruptedPurchaseFinisher::OnNonRequestedPurchase);
    on(_store->OnSubscriptionUpdated, &InterruptedPurchaseFinisher::OnSubscriptionUpdated);
    KeepLooking();
}

void InterruptedPurchaseFinisher::CheckAllPendingEvents() {
    if (!_granter->CanGrant()) return;
    std::vector<Entry> entries = _pendingEvents->Entries();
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

void InterruptedPurchaseFinisher::KeepLooking() {
    if (!_lookingAgain.running()) _lookingAgain = LookAgain();
}

// Checks at increasing intervals whether interrupted purchases were paid for, because the store may not know
// immediately.
Task<> InterruptedPurchaseFinisher::LookAgain() {
    const auto isLeft = [](const Entry& entry) { return std::holds_alternative<IAPPurchaseEvent>(entry->Data); };
    for (double pause = 1; std::ranges::any_of(_pendingEvents->Entries(), isLeft); pause = std::min(2 * pause, 300.)) {
        co_await realSeconds(pause);
        _newsScheduler->Bring("LatePurchase", callback(&InterruptedPurchaseFinisher::ShowWhatIsLeft));
    }
}

// Called when the player is idle, so purchases that are delivered now show their rewards as usual.
void InterruptedPurchaseFinisher::ShowWhatIsLeft() {
    const ScopedFlag showing(_isPlayerFree);
    CheckAllPendingEvents();
}

void InterruptedPurchaseFinisher::Process(const Entry& entry, IAPPurchaseEvent& purchase) {
    if (!_store->IsAvailable()) return;
    logInfo("Purchase Restoring: Pending Purchase Checking");
    const IAPData* iapData = _iapService->FindIAPData(purchase.IapID);
    if (!iapData) return logError("Purchase Restoring: Cant find iap data {}", purchase.IapID);
    if (const std::optional<StoreOrder> order = FindPendingOrder(purchase, *iapData)) {
        const auto type = _isPlayerFree ? iapData->RewardGrantingType : RewardGrantingTypes::DirectNoVisuals;
        if (!_granter->Deliver(*iapData, *order, &purchase, {.grantingType = type}))
            return logInfo("Purchase Restoring: Active LTE Matches IAP LTE ID but we are in the maingame");
        logInfo("Purchase Restoring: Transation Restored For {}! Purchase: {}", purchase.IapID,
                purchase.TimeOfPurchase.ToIsoText());
        run(_granter->ConfirmOnceSaved(order->OrderId, entry));
        return run(_iapService->SyncPurchases());
    }
    // A paid purchase without a pending order has already been delivered, so remove its entry. Remove an unpaid one
    // after pendingPurchaseLasts. If its order arrives even later, it is delivered as an unrequested order.
    if (purchase.MarkToRemove || purchase.IsValidated() ||
        purchase.TimeOfPurchase <= ServerTimeNow() - pendingPurchaseLasts)
        _pendingEvents->Remove(entry);
}

// Returns the order that paid for this purchase, if any. The store's latest order may belong to an earlier purchase.
std::optional<StoreOrder> InterruptedPurchaseFinisher::FindPendingOrder(IAPPurchaseEvent& purchase,
                                                                        const IAPData& iapData) const {
    const std::string productId = iapData.ProductId();
    if (!_store->GetProductEverSold(productId)) {
        purchase.MarkToRemove = true;
        logError("Purchase Restoring: Can not find Product for {}", productId);
        return {};
    }
    const StoreOrder* order = _store->Billing().LatestUnconsumedOrder(productId);
    if (!order || order->Time < purchase.TimeOfPurchase.Ticks()) return {};
    const bool mayBeEarlier = iapData.Is(ProductType::Consumable) && !purchase.IsValidated();
    if (mayBeEarlier && _orderLedger->IsDelivered(order->OrderId)) return {};
    return *order;
}

void InterruptedPurchaseFinisher::Process(const Entry& entry, IAPGrantEvent& grant) {
    const IAPProduct* product = _store->GetProductEverSold(grant.ProductId);
    if (!product) return logError("Unable to locate the IAP Product with the ID '{}'", grant.ProductId);
    if (grant.DeliveryId.empty()) {
        grant.DeliveryId = "GRANT." + PlayerDataService::GenerateUniqueId(12);
        _pendingEvents->SavePendingEvents();
    }
    if (const SaveTransaction save = _orderLedger->BeginDelivery({grant.DeliveryId}, "Granted Items")) {
        GrantRewards(*_rewardGrantingService, RewardsIn(grant.Rewards), grant.ProductId,
                     {.grantingType = grant.GrantingType, .forceMainGame = grant.ForceMainGame});
        if (product->productType == ProductType::Subscription) publish(SubscriptionUpdatedEvent());
    }
    run(_granter->ConfirmOnceSaved("", entry));
}

void InterruptedPurchaseFinisher::Process(const Entry& entry, const IAPRevokeEvent& revoke) {
    const IAPData* iapData = _iapService->FindByProductId(revoke.ProductId);
    if (!iapData) {
        return logError("Unable to find the IAPData asset that corresponds to {} when processing revoke",
                        revoke.ProductId);
    }
    if (!_store->IsAvailable()) return;  // only the store knows when the subscription has ended
    {
        const SaveTransaction save(SaveGameEvent{.ForceSave = true, .Source = "Revoked Items"});
        _granter->Revoke(*iapData);
    }
    run(_granter->ConfirmOnceSaved("", entry));
}

void InterruptedPurchaseFinisher::OnNonRequestedPurchase(const IAPProduct* product, const StoreOrder& order) {
    const IAPData* iapData = product ? _iapService->FindByProductId(order.ProductId) : nullptr;
    if (!iapData) {
        return logError("NonRequestedPurchase failure on IAP not found {} ({})", order.ProductId,
                        product ? product->ToString() : "");
    }
    if (!iapData->Is(ProductType::Consumable)) return;  // PurchaseRestorer handles ad removal and pet outfits
    _unrequested.push_back({iapData, order, {.grantingType = iapData->RewardGrantingType}});
    AnnounceUnrequested();
}

void InterruptedPurchaseFinisher::TakeMissingOrders() {
    if (!_store->IsAvailable()) return;
    for (const PaidOrder& paid : _orderLedger->MissingOrders()) {
        const StoreOrder order{paid.OrderId, paid.ProductId, "", 0};
        if (!paid.IsFromWebShop)
            OnNonRequestedPurchase(_store->GetProductEverSold(paid.ProductId), order);
        else if (const IAPData* iapData = _iapService->FindIAPData(paid.ProductId))
            _unrequested.push_back(
                {iapData, order, {RewardGrantingTypes::MultiReward, {}, OfferPurchaseTypes::Xsolla}});
    }
}

void InterruptedPurchaseFinisher::AnnounceUnrequested() {
    if (!_unrequested.empty())
        _newsScheduler->Bring("LatePurchase", callback(&InterruptedPurchaseFinisher::DeliverUnrequested));
}

void InterruptedPurchaseFinisher::DeliverUnrequested() {
    if (_activeCampaign->IsEvent() || !_store->IsAvailable()) return;
    std::erase_if(_unrequested, [this](const Unrequested& each) {
        if (IsAwaitedByTheQueue(each)) return false;
        _granter->Deliver(*each.IapData, each.Order, nullptr, each.Grant);
        run(_granter->ConfirmOnceSaved(each.Order.OrderId, nullptr));
        return true;
    });
}

bool InterruptedPurchaseFinisher::IsAwaitedByTheQueue(const Unrequested& unrequested) const {
    const StoreOrder& order = unrequested.Order;
    const StoreOrder* latest = _store->Billing().LatestUnconsumedOrder(order.ProductId);
    if (!latest || latest->OrderId != order.OrderId) return false;
    return std::ranges::any_of(_pendingEvents->Entries(), [&](const Entry& entry) {
        const auto* purchase = std::get_if<IAPPurchaseEvent>(&entry->Data);
        return purchase && purchase->IapID == unrequested.IapData->name() &&
               order.Time >= purchase->TimeOfPurchase.Ticks();
    });
}

void InterruptedPurchaseFinisher::OnSubscriptionUpdated(const IAPProduct& product,
                                                        const SubscriptionInformation& information, SubscriptionState) {
    logInfo("[IAPService] {} -> {}", product.ToString(), NameOf(information.State));
    if (information.State != SubscriptionState::Expired) return;
    _pendingEvents->Add({IAPRevokeEvent{product.GetProductIdForPlatform()}});
    CheckAllPendingEvents();
}
