#include <algorithm>

#include "core/config/ConfigService.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/PlayerCurrencies.h"
#include "core/save/SaveHolds.h"
#include "engine/base/error.h"
#include "rewards/refills/StoreSettings.h"
#include "rewards/ui/BuyWithGemsPopup.h"
#include "shop/api/ShopPanelIds.h"
#include "shop/api/ShopPopupMessages.h"
#include "shop/ui/cards/GemPricedGoodsDisplay.h"
#include "ui/panels/OpenedBy.h"

namespace {
// Sells elixir for gems.
class ElixirPurchasePopup : public BuyWithGemsPopup {
public:
    void OnShowPopup(const UIShowElixirPurchasePopupEvent& request);
    void UI_Buy();

protected:
    GemPricedGoodsDisplay goods;

private:
    void Grant();

    Inject<ConfigService> _configService;
    GemPricedReward _entry;
    Vec3 _sourceScreenPos;
};

void ElixirPurchasePopup::OnShowPopup(const UIShowElixirPurchasePopupEvent& request) {
    const auto& entries = _configService->NeedDynamicConfig<StoreSettings>().AllElixirStoreItems;
    const auto found =
        std::ranges::find_if(entries, [&](const auto& entry) { return entry.Reward->name() == request.ElixirDataID; });
    if (found == entries.end()) throw Error("The shop sells no elixir called '{}'", request.ElixirDataID);
    _entry = *found;
    _sourceScreenPos = request.SourceScreenPos;
    goods.Show(_entry);
    ShowPopup();
}

void ElixirPurchasePopup::UI_Buy() {
    if (!IsShown() || !CheckAffordableInTime(_entry.GemCost, "ElixirPurchasePopup")) return;
    ReportPurchase(TransactionClassificationTypes::FromStore, _entry.Reward->RewardHolder.RewardData, _entry.GemCost);
    const SaveTransaction save("BuyElixir");
    _playerCurrencies->Purchase(CurrencyTypes::Gem, _entry.GemCost, callback(&ElixirPurchasePopup::Grant));
}

void ElixirPurchasePopup::Grant() {
    publish(GrantCurrencyEvent{.Type = CurrencyTypes::Elixir,
                               .Amount = _entry.Reward->RewardHolder.GetRewardType<RewardCurrency>()->Amount,
                               .ShowFlyout = true,
                               .Pos = _sourceScreenPos,
                               .ScreenSpace = true,
                               .CollectionMethod = CollectionMethodTypes::FromElixirPurchase});
    UI_ClosePopup_Cancel();
}
}  // namespace

CONTENT(ElixirPurchasePopup, BASE(BuyWithGemsPopup), goods, ACTION(UI_Buy))
OPENED_BY(ElixirPurchasePopup, POPUP_ELIXIR_PURCHASE, UIShowElixirPurchasePopupEvent)
