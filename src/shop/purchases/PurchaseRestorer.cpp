#include "shop/purchases/PurchaseRestorer.h"

#include <algorithm>

#include "collections/api/PetOutfitReward.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/PetOutfitSaveData.h"
#include "engine/base/log.h"
#include "shop/purchases/DeliveredOrderLedger.h"
#include "shop/purchases/IAPData.h"
#include "shop/purchases/IAPService.h"
#include "shop/purchases/PlatformStore.h"
#include "shop/purchases/ProductGranter.h"
#include "shop/purchases/SubscriptionService.h"

PurchaseRestorer::PurchaseRestorer() {
    on(_granter->OnReadyToGrant, [this] {
        TryRestoreAdFreeIAP();
        TryRestoreAndroidPetOutfitIAPs();
    });
}

Task<> PurchaseRestorer::RestorePurchases() {
    co_await _iapService->WaitForInitialized();
    if (!_store->IsAvailable() || !_store->Billing().NeedsExplicitRestore()) co_return;
    co_await _store->Billing().Restore();
    if (_granter->CanGrant()) TryRestoreAdFreeIAP();
}

void PurchaseRestorer::TryRestoreAdFreeIAP() {
    if (_playerDataService->Section<AccountData>()->HasRemovedAds) return;
    if (const IAPData* owned = _subscriptions->HasPurchasedAdFreeIAP()) Restore(*owned);
}

static bool hasPetOutfit(const PetOutfitSaveData& wardrobe, const std::string& outfitID) {
    return std::ranges::any_of(wardrobe.UnlockedOutfits, [&](const auto& group) {
        return std::ranges::any_of(group->Outfits, [&](const auto& outfit) { return outfit->OutfitID == outfitID; });
    });
}

void PurchaseRestorer::TryRestoreAndroidPetOutfitIAPs() {
    const PetOutfitSaveData& wardrobe = *_playerDataService->Section<PetOutfitSaveData>();
    for (const IAPData* product : _iapService->AllIAPData()) {
        const auto reward = std::ranges::find(product->AllRewards, RewardTypes::PetOutfit, &RewardHolder::RewardType);
        if (!product->Is(ProductType::NonConsumable) || reward == product->AllRewards.end()) continue;
        const std::string& outfit = reward->GetRewardType<RewardPetOutfit>()->PetOutfitID;
        if (hasPetOutfit(wardrobe, outfit) || !_store->HasPurchased(*product)) continue;
        Restore(*product);
        logInfo("Restoring outfit {} from purchase {}", outfit, product->ProductId());
    }
}

// Grants the product again. Records its order as delivered, so that a queued purchase does not deliver it a second
// time.
void PurchaseRestorer::Restore(const IAPData& iapData) {
    const SaveTransaction save(SaveGameEvent{.ForceSave = true, .Source = "RestorePurchase " + iapData.ProductId()});
    if (const StoreOrder* order = _store->Billing().LatestUnconsumedOrder(iapData.ProductId()))
        _orderLedger->Note(order->OrderId);
    _granter->GrantIAP(iapData, {.forceMainGame = true});
}
