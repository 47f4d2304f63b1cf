#include <algorithm>

#include "core/config/ConfigService.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/RefillSaveData.h"
#include "debug/console/BaseDebugOptions.h"
#include "debug/console/PrintoutBuilder.h"
#include "rewards/api/RefillMessages.h"
#include "rewards/refills/FreeChestFactory.h"
#include "rewards/refills/FreeChestSettings.h"
#include "rewards/refills/StoreService.h"
#include "rewards/refills/StoreSettings.h"
#include "shop/api/PurchaseMessages.h"

// Debug page for the shop's free chests and gems, and for the popups that the shop opens automatically.
class ShopDebug : public BaseDebugOptions {
public:
    ShopDebug();

private:
    void SetFreeChestIndex(int index);
    void PrintFreeChestQueue() const;
    void SkipChestTimer(float secondsLeft);
    void SkipGemsTimer(int stored, int most, int64_t& periodStart, float seconds);

    FreeChestSaveData& Chests() const { return *_playerDataService->Section<FreeChestSaveData>(); }
    const FreeChestSettings& ChestSettings() const { return _configService->NeedDynamicConfig<FreeChestSettings>(); }
    const FreeGemsSettingsData& GemSettings() const {
        return _configService->GetGlobalConfig<GlobalStoreSettings>().FreeGemSettings;
    }

    Inject<ConfigService> _configService;
    Inject<FreeChestFactory> _freeChests;
    Inject<StoreService> _store;
};
DEBUG_PAGE(ShopDebug, Level)

ShopDebug::ShopDebug() {
    category("Store Options");
    field("FreeChestIndex", [this] { return Chests().CurrentChestIndex; }, &ShopDebug::SetFreeChestIndex);
    button("PrintFreeChestQueueToConsole", &ShopDebug::PrintFreeChestQueue);
    button("FreeChestSkipTimer", [this] { SkipChestTimer(0); });
    button("FreeGemsSkipTimer", [this] {
        StoreSaveData& gems = *_playerDataService->Section<StoreSaveData>();
        SkipGemsTimer(gems.StoredFreeGems, GemSettings().MaxStoredFreeGems, gems.LastFreeGemsTimeStamp,
                      _store->GetNextFreeGemsInSeconds());
    });
    button("AdFreeGemsSkipTimer", [this] {
        StoreSaveData& gems = *_playerDataService->Section<StoreSaveData>();
        SkipGemsTimer(gems.StoredAdFreeGems, GemSettings().MaxStoredAdFreeGems, gems.LastFreeAdGemsTimeStamp,
                      _store->GetNextAdFreeGemsInSeconds());
    });
    button("ShowXsollaPopup", [] { publish(UIShowXsollaOfferPopupEvent()); });
    button("ClearAllAdFreePopups", [this] { _playerDataService->Section<AccountData>()->AllAdVarientsShown.clear(); });
    button("FreeChestSkipTo20SecondsLeft", [this] { SkipChestTimer(20); });
}

void ShopDebug::SetFreeChestIndex(int index) {
    Chests().CurrentChestIndex = std::max(0, std::min(index, ChestSettings().MaxLevel()));
    publish(FreeChestsUpdatedEvent());
}

void ShopDebug::PrintFreeChestQueue() const {
    constexpr size_t RuleWidth = 55;
    PrintoutBuilder queue;
    queue.line("Free Chest Queue").rule(RuleWidth);
    int number = 0;
    for (const ChestTypes chest : ChestSettings().freeChestValueDefinitions)
        queue.line("#{}: {} Chest", ++number, chest);
    queue.rule(RuleWidth).print();
}

void ShopDebug::SkipChestTimer(float secondsLeft) {
    if (Chests().StoredFreeChests >= ChestSettings().MaxStorableChests) return;
    Chests().LastFreeChestTimeStamp -=
        TimeSpan::FromSeconds(_freeChests->GetNextFreeChestInSeconds() - secondsLeft).Ticks;
    publish(FreeChestsUpdatedEvent());
}

void ShopDebug::SkipGemsTimer(int stored, int most, int64_t& periodStart, float seconds) {
    if (stored >= most) return;
    periodStart -= TimeSpan::FromSeconds(seconds).Ticks;
    publish(FreeGemsUpdatedEvent());
}
