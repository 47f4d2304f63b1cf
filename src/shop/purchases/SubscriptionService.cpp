#include "shop/purchases/SubscriptionService.h"

#include "backend/client/ServerTime.h"
#include "core/config/ConfigService.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveHolds.h"
#include "core/save/data/IAPSaveData.h"
#include "rewards/granting/IRewardGrantingService.h"
#include "shop/api/OfferMessages.h"
#include "shop/purchases/IAPSettings.h"
#include "shop/purchases/PlatformStore.h"
#include "shop/purchases/PurchasedRewards.h"
#include "tutorial/api/IFTUEService.h"
#include "ui/NewsScheduler.h"

// The source name for payouts that are still owed from an earlier subscription.
static constexpr const char* BackPay = "backpay_subscription_rewards";

// Right after a purchase, the store may not know the subscription period yet. Payouts are then counted from the current
// time plus this margin, because a count that starts before the actual period would grant one payout too many.
static constexpr TimeSpan BookingMayBeLate = TimeSpan::FromHours(1);

SubscriptionService::SubscriptionService() : _iapSettings(_configService->GetGlobalConfig<IAPSettings>()) {}

Saved<IAPSaveData> SubscriptionService::SaveData() const { return _playerDataService->Section<IAPSaveData>(); }

bool SubscriptionService::SellsAdFreeSubscription() const {
    return _iapSettings.PurchasableRemoveAdsType == RemoveAdsIAPType::Subscription;
}

const IAPData* SubscriptionService::HasPurchasedAdFreeIAP() const {
    for (const Asset<IAPData>& product : _iapSettings.AllAdFreeIAPs) {
        if (product && _store->HasPurchased(*product)) return product.get();
    }
    return nullptr;
}

const IAPData* SubscriptionService::HasPurchasedSubscription(const IAPData* besides) const {
    for (const Asset<IAPData>& product : _iapSettings.AllAdFreeIAPs) {
        if (!product || product.get() == besides || !product->Is(ProductType::Subscription)) continue;
        if (_store->HasPurchased(*product)) return product.get();
    }
    return nullptr;
}

SubscriptionInformation SubscriptionService::GetSubscriptionInformation(const IAPData& iapData) const {
    return iapData.IAPProduct ? _store->GetSubscriptionInformation(*iapData.IAPProduct) : SubscriptionInformation();
}

std::string SubscriptionService::GetSubscriptionStatus() const {
    const IAPData* subscription = HasPurchasedSubscription();
    if (!subscription) return "Unsubscribed";
    return format("{}|{}", NameOf(GetSubscriptionInformation(*subscription).State), subscription->ProductId());
}

void SubscriptionService::RecordAdFreePurchase(const IAPData& iapData, int index) {
    SaveData()->PurchasedAdFreeSubMask |= 1 << index;
    if (!iapData.Is(ProductType::Subscription)) return;
    // Pay what is still owed from earlier subscriptions: up to now if one of them is still active, otherwise up to the
    // saved end date.
    const bool anotherRuns = HasPurchasedSubscription(&iapData);
    Pay(DuePayouts(anotherRuns ? ServerTimeNow() : DateTime(SaveData()->LastSubscribedPoint)), BackPay);
    const SubscriptionInformation information = GetSubscriptionInformation(iapData);
    SaveData()->SetSubscriptionDuration(information.PeriodLength);
    SaveData()->LastSubscribedPoint = {};
    const DateTime now = ServerTimeNow();
    SaveData()->LastSubscriptionPayoutPoint =
        information.PeriodEnd > now ? information.PeriodStart() : now + BookingMayBeLate;
    SaveData()->StatusFlags |= IAPStatusFlags::FreeGrant;
    RefreshSubscriptionChecks();
}

// Records when the subscription expired. Payouts stop there, even if the game learns of it later.
void SubscriptionService::RecordEnd(const IAPData& subscription) {
    if (const auto information = GetSubscriptionInformation(subscription);
        information.State == SubscriptionState::Expired)
        SaveData()->LastSubscribedPoint = information.PeriodEnd;
    RefreshSubscriptionChecks();
    publish(SubscriptionUpdatedEvent{subscription.ProductId()});
}

SubscriptionService::Payouts SubscriptionService::DuePayouts() const {
    if (!SaveData()) return {};
    return DuePayouts(HasPurchasedSubscription() ? ServerTimeNow() : DateTime(SaveData()->LastSubscribedPoint));
}

SubscriptionService::Payouts SubscriptionService::DuePayouts(DateTime end) const {
    const DurationISO8601 period = SaveData()->SubscriptionDuration();
    if (period == DurationISO8601()) return {};
    Payouts due{.LastPayout = SaveData()->LastSubscriptionPayoutPoint};
    for (; due.LastPayout + period < end; ++due.Count) due.LastPayout = due.LastPayout + period;
    if (Contains(SaveData()->StatusFlags, IAPStatusFlags::FreeGrant)) ++due.Count;
    return due;
}

bool SubscriptionService::CollectPendingRewards() {
    const IAPData* subscription = HasPurchasedSubscription();
    return Pay(DuePayouts(), subscription ? subscription->ProductId() : BackPay);
}

bool SubscriptionService::Pay(const Payouts& due, const std::string& source) {
    const auto rewards = _iapSettings.CompileSubscriptionRewards(due.Count);
    if (rewards.empty()) return false;
    const SaveTransaction save(
        SaveGameEvent{.ForceSave = true, .Source = format("Subscription Collection: {} x {}", source, due.Count)});
    GrantRewards(*_rewardGrantingService, rewards, source,
                 {.grantingType = RewardGrantingTypes::MultiReward, .forceMainGame = true});
    SaveData()->LastSubscriptionPayoutPoint = due.LastPayout;
    SaveData()->StatusFlags &= ~IAPStatusFlags::FreeGrant;
    return true;
}

// Opens the popup for due payouts, but not before the first tutorial section is done: a player who starts a new game
// may still be subscribed.
void SubscriptionService::AnnouncePayday() {
    const int due = PendingSubscriptionRewards();
    if (due && _tutorial && _tutorial->HasBegunTheGame()) publish(UIShowSubscriptionRewardsEvent{due});
}

// Checks every second whether payouts are due. Uses the server's clock, which also runs while the game is minimised.
Task<> SubscriptionService::WatchSubscription() {
    for (; !SaveData() || HasPurchasedSubscription() || PendingSubscriptionRewards(); co_await realSeconds(1)) {
        if (PendingSubscriptionRewards())
            _newsScheduler->Bring("Payday", callback(&SubscriptionService::AnnouncePayday));
    }
}
