// What IAPService does for products that last: the ad-free ones, a subscription's payouts, and restoring.

#include <algorithm>

#include "collections/api/PetOutfitReward.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/data/IAPSaveData.h"
#include "core/save/data/PetOutfitSaveData.h"
#include "core/save/data/SaveData.h"
#include "engine/base/log.h"
#include "presentation/input/GameStateService.h"
#include "rewards/granting/IRewardGrantingService.h"
#include "shop/api/OfferMessages.h"
#include "shop/purchases/IAPService.h"
#include "shop/purchases/IAPSettings.h"
#include "shop/purchases/PlatformStore.h"
#include "shop/purchases/PurchaseDelivery.h"

bool IAPService::SellsAdFreeSubscription() const {
    return _iapSettings.PurchasableRemoveAdsType == RemoveAdsIAPType::Subscription;
}

const IAPData* IAPService::HasPurchasedAdFreeIAP() const {
    for (const Asset<IAPData>& product : _iapSettings.AllAdFreeIAPs) {
        if (product && HasPurchasedIAP(*product)) return product.get();
    }
    return nullptr;
}

const IAPData* IAPService::HasPurchasedSubscription() const {
    for (const Asset<IAPData>& product : _iapSettings.AllAdFreeIAPs) {
        if (product && product->Is(ProductType::Subscription) && HasPurchasedIAP(*product)) return product.get();
    }
    return nullptr;
}

SubscriptionInformation IAPService::GetSubscriptionInformation(const IAPData& iapData) const {
    return iapData.IAPProduct ? _store->GetSubscriptionInformation(*iapData.IAPProduct) : SubscriptionInformation();
}

std::string IAPService::GetSubscriptionStatus() const {
    const IAPData* subscription = HasPurchasedSubscription();
    if (!subscription) return "Unsubscribed";
    return format("{}|{}", NameOf(GetSubscriptionInformation(*subscription).State), subscription->ProductId());
}

void IAPService::RecordAdFreePurchase(const IAPData& iapData, int index) {
    if (!_iapSaveData) return;
    _iapSaveData->PurchasedAdFreeSubMask |= 1 << index;
    if (!iapData.Is(ProductType::Subscription)) return;
    const SubscriptionInformation information = GetSubscriptionInformation(iapData);
    _iapSaveData->SetSubscriptionDuration(information.PeriodLength);
    _iapSaveData->LastSubscribedPoint = {};
    _iapSaveData->LastSubscriptionPayoutPoint = information.PeriodStart();
    _iapSaveData->StatusFlags |= IAPStatusFlags::FreeGrant;
    RefreshSubscriptionChecks();
}

// Payouts.

IAPService::Payouts IAPService::DuePayouts() const {
    if (!_iapSaveData || _iapSaveData->SubscriptionDuration() == DurationISO8601()) return {};
    const DurationISO8601 period = _iapSaveData->SubscriptionDuration();
    const DateTime end = HasPurchasedSubscription() ? ServerTime() : DateTime(_iapSaveData->LastSubscribedPoint);
    Payouts due{.LastPayout = _iapSaveData->LastSubscriptionPayoutPoint};
    for (; due.LastPayout + period < end; ++due.Count) due.LastPayout = due.LastPayout + period;
    if (Contains(_iapSaveData->StatusFlags, IAPStatusFlags::FreeGrant)) ++due.Count;
    return due;
}

bool IAPService::CollectPendingRewards() {
    const Payouts due = DuePayouts();
    const auto rewards = _iapSettings.CompileSubscriptionRewards(due.Count);
    if (rewards.empty()) return false;
    const IAPData* subscription = HasPurchasedSubscription();
    const std::string source = subscription ? subscription->ProductId() : "backpay_subscription_rewards";
    const OneSave save(
        SaveGameEvent{.ForceSave = true, .Source = format("Subscription Collection: {} x {}", source, due.Count)});
    GrantRewards(rewards, source, {.grantingType = RewardGrantingTypes::MultiReward, .forceMainGame = true});
    _iapSaveData->LastSubscriptionPayoutPoint = due.LastPayout;
    _iapSaveData->StatusFlags &= ~IAPStatusFlags::FreeGrant;
    return true;
}

Task<> IAPService::WatchSubscription() {
    const auto nextPayout = [this] {
        return DateTime(_iapSaveData->LastSubscriptionPayoutPoint) + _iapSaveData->SubscriptionDuration();
    };
    while (true) {
        co_await until([this] {
            return _iapSaveData && !IsPurchasing() && _gameStateService->IsOnMainHudAndNotInteracting(true);
        });
        if (const int due = PendingSubscriptionRewards()) publish(UIShowSubscriptionRewardsEvent{due});
        if (!HasPurchasedSubscription()) co_return;
        // By the server's clock, which also runs while the game is minimised.
        do co_await realSeconds(1);
        while (ServerTime() <= nextPayout());
    }
}

// The end of a subscription.

void IAPService::OnSubscriptionUpdated(const IAPProduct& product, const SubscriptionInformation& information) {
    logInfo("[IAPService] {} -> {}", product.ToString(), NameOf(information.State));
    if (information.State != SubscriptionState::Expired) return;
    _pendingEvents.Add({IAPRevokeEvent{product.GetProductIdForPlatform()}});
    CheckAllPendingEvents();
}

void IAPService::Revoke(const IAPData& iapData) {
    const bool staysAdFree = HasPurchasedAdFreeIAP();  // by another product, or by this one anew
    for (const RewardHolder& reward : iapData.AllRewards) {
        if (reward.RewardData && !(staysAdFree && reward.RewardType == RewardTypes::RemoveAds))
            _rewardGrantingService->RevokeReward(*reward.RewardData);
    }
    if (!iapData.Is(ProductType::Subscription)) return;
    // Payouts end with the last period that was paid, however late the game hears of it.
    if (const auto information = GetSubscriptionInformation(iapData); information.State == SubscriptionState::Expired)
        _iapSaveData->LastSubscribedPoint = information.PeriodEnd;
    RefreshSubscriptionChecks();
    publish(SubscriptionUpdatedEvent{iapData.ProductId()});
}

// Restoring what the player owns and the save lacks.

Task<> IAPService::RestorePurchases() {
    co_await WaitForInitialized();
    if (!StoreAvailable() || !_store->Billing().NeedsExplicitRestore()) co_return;
    co_await _store->Billing().Restore();
    TryRestoreAdFreeIAP();
}

void IAPService::CatchUpWithTheStore() {
    CheckAllPendingEvents();
    TryRestoreAdFreeIAP();
    TryRestoreAndroidPetOutfitIAPs();
}

void IAPService::TryRestoreAdFreeIAP() {
    if (!CanGrant() || _playerDataService->GetSaveData()->PlayerAccountData->HasRemovedAds) return;
    if (const IAPData* owned = HasPurchasedAdFreeIAP()) Restore(*owned);
}

static bool hasPetOutfit(const PetOutfitSaveData& wardrobe, const std::string& outfitID) {
    return std::ranges::any_of(wardrobe.UnlockedOutfits, [&](const auto& group) {
        return std::ranges::any_of(group->Outfits, [&](const auto& outfit) { return outfit->OutfitID == outfitID; });
    });
}

void IAPService::TryRestoreAndroidPetOutfitIAPs() {
    if (!CanGrant()) return;
    const PetOutfitSaveData& wardrobe = *_playerDataService->GetSaveData()->PlayerAccountData->PetOutfitSaveData;
    for (const IAPData* product : _allIapData) {
        const auto reward = std::ranges::find(product->AllRewards, RewardTypes::PetOutfit, &RewardHolder::RewardType);
        if (!product->Is(ProductType::NonConsumable) || reward == product->AllRewards.end()) continue;
        const std::string& outfit = reward->GetRewardType<RewardPetOutfit>()->PetOutfitID;
        if (hasPetOutfit(wardrobe, outfit) || !HasPurchasedIAP(*product)) continue;
        Restore(*product);
        logInfo("Restoring outfit {} from purchase {}", outfit, product->ProductId());
    }
}

// Its order is noted, so that an entry of the queue does not deliver it once more.
void IAPService::Restore(const IAPData& iapData) {
    const OneSave save(SaveGameEvent{.ForceSave = true, .Source = "RestorePurchase " + iapData.ProductId()});
    if (const StoreOrder* order = _store->Billing().CompletedPurchase(iapData.ProductId()))
        _delivery->Note(order->OrderId);
    GrantIAP(iapData, {.forceMainGame = true});
}
