#include "shop/purchases/ProductGranter.h"

#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/time/TimeService.h"
#include "events/api/ILTEService.h"
#include "level/api/LevelMessages.h"
#include "rewards/granting/IRewardGrantingService.h"
#include "shop/api/PurchaseMessages.h"
#include "shop/api/ShopMessages.h"
#include "shop/purchases/DeliveredOrderLedger.h"
#include "shop/purchases/IAPSettings.h"
#include "shop/purchases/PlatformStore.h"
#include "shop/purchases/SubscriptionService.h"

ProductGranter::ProductGranter() : _iapSettings(_configService->GetGlobalConfig<IAPSettings>()) {
    on([this](const LevelLoadedEvent&) { _waitForLevel = OnLevelLoaded(); });
}

// Waits for the level's clock to start. Before that, some services cannot take rewards, and the king (Vize Dozid), if
// purchased, would also work for the time that the player was away.
Task<> ProductGranter::OnLevelLoaded() {
    co_await until([this] { return _timeService->LevelClockRuns(); });
    _loadedLevel = _rewardGrantingService.get();
    CatchUp();
}

void ProductGranter::CatchUp() {
    if (CanGrant()) OnReadyToGrant();
}

void ProductGranter::GrantIAP(const IAPData& iapData, PurchaseGrantOptions grant) {
    if (const std::optional<int> index = _iapSettings.AdFreeIndexOf(iapData.name()))
        _subscriptions->RecordAdFreePurchase(iapData, *index);
    if (grant.grantingType == RewardGrantingTypes::MultiReward) grant.label = iapData.GetLabel();
    GrantRewards(*_rewardGrantingService, RewardsIn(iapData.GetRewards(grant.seller)), iapData.ProductId(), grant);
}

void ProductGranter::Revoke(const IAPData& iapData) {
    const bool staysAdFree = _subscriptions->HasPurchasedAdFreeIAP();  // through another product or a repeat purchase
    for (const RewardHolder& reward : iapData.AllRewards) {
        if (reward.RewardData && !(staysAdFree && reward.RewardType == RewardTypes::RemoveAds))
            _rewardGrantingService->RevokeReward(*reward.RewardData);
    }
    if (iapData.Is(ProductType::Subscription)) _subscriptions->RecordEnd(iapData);
}

bool ProductGranter::Deliver(const IAPData& iapData, const StoreOrder& order, IAPPurchaseEvent* purchase,
                             PurchaseGrantOptions grant, const Callback<>& onGranted) {
    if (purchase && !purchase->IsValidated()) {
        purchase->Report(iapData, {.Order = order});
        purchase->Validated = IAPPurchaseEvent::ValidatedMark;
        _pendingEvents->SavePendingEvents();
    }
    if (purchase && MustWaitForItsEvent(*purchase, iapData)) return false;
    const bool isFromWebShop = grant.seller == OfferPurchaseTypes::Xsolla;
    if (const SaveTransaction save = _orderLedger->BeginDelivery({order.OrderId, order.ProductId, isFromWebShop},
                                                                 "PurchaseItem " + order.ProductId)) {
        // Rewards that were not bought for the current event go to the main game.
        grant.forceMainGame = _activeCampaign->IsEvent() && !(purchase && IsFromRunningEvent(*purchase));
        GrantIAP(iapData, grant);
        onGranted();
        publish(IAPPurchasedEvent{(isFromWebShop ? iapData.XsollaProduct : iapData.IAPProduct)->metaData.price});
        publish(PurchaseDeliveredEvent{iapData.name(),
                                       purchase ? std::optional(purchase->ProductParameters.name) : std::nullopt});
    }
    return true;
}

// If saving fails, the order stays unconfirmed and the entry stays in the queue, so both are processed again later.
Task<> ProductGranter::ConfirmOnceSaved(std::string orderId, Entry entry) {
    if (entry) entry->IsInWork = true;
    const bool isSaved = co_await _orderLedger->EnsureSaved();
    if (entry) entry->IsInWork = false;
    if (!isSaved) co_return;
    if (!orderId.empty()) _store->Billing().Confirm(orderId);
    _pendingEvents->Remove(entry);
}

std::string ProductGranter::PlayedEvent() const {
    return _activeCampaign->IsEvent() && _lteService ? _lteService->GetActiveLTEID() : "";
}

bool ProductGranter::IsFromRunningEvent(const IAPPurchaseEvent& purchase) const {
    return !purchase.LTEID.empty() && _lteService && _lteService->GetActiveLTECalendar().LTEID == purchase.LTEID &&
           _lteService->LTEState() == LTEStates::Active && _lteService->GetLTETimeInSeconds() > 0;
}

bool ProductGranter::MustWaitForItsEvent(const IAPPurchaseEvent& purchase, const IAPData& iapData) const {
    const bool belongsToAccount = _iapSettings.AdFreeIndexOf(iapData.name()) || _iapSettings.IsGemPack(iapData) ||
                                  iapData.Gives(RewardTypes::PremiumBattlePass);
    return !belongsToAccount && !_activeCampaign->IsEvent() && IsFromRunningEvent(purchase);
}
