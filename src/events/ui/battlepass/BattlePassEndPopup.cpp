#include <algorithm>

#include "engine/base/need.h"
#include "engine/canvas/scroll_view.h"
#include "engine/scene/prefab.h"
#include "events/api/BattlePassMessages.h"
#include "events/api/EventsPanelIds.h"
#include "events/battlepass/BattlePassRewardPayout.h"
#include "events/battlepass/BattlePassService.h"
#include "events/ui/battlepass/BasePremiumPassPopup.h"
#include "events/ui/battlepass/BattlePassPremiumRewards.h"
#include "shop/purchases/IAPData.h"
#include "shop/ui/StorePrice.h"
#include "ui/lists/InfiniteScroller.h"
#include "ui/panels/OpenedBy.h"

namespace {
constexpr const char* LastChanceOfferId = "BattlePass_LastChance";

// One row of the list: two cells with premium rewards, side by side.
struct BattlePassEndRowElement : Component {
    Ref<BattlePassPremiumRewards> LeftRewards, RightRewards;
};

// The last chance to buy the premium pass, shown after the season to players without it. Lists the premium rewards that
// they have reached. The player can buy the pass to get them, or forfeit them.
class BattlePassEndPopup : public BasePremiumPassPopup {
public:
    void OnShowPopup(const UIShowBattlePassEndedPopupEvent&) { ShowPopup(); }
    void UI_BuyPremiumAndClaim();
    void UI_MissOutAndEndEvent();

protected:
    void OnInit() override;
    void Fill() override;

    Ref<Rectangle> _prizes;  // its height fits the rows, up to the height in the prefab
    Ref<InfiniteScrollerPooledItemSpawner> _scrollview;
    Ref<StorePrice> _buyPriceLabel;

private:
    void OnObjectAdded(int row, SceneObject& object);
    void FillSlot(BattlePassPremiumRewards& cell, int step) const;
    void SuccessfulPurchase();

    int _steps = 0;
    float _highest = 0;
};

void BattlePassEndPopup::OnInit() {
    BasePremiumPassPopup::OnInit();
    _highest = _prizes->size().y;
    on(_scrollview->OnObjectAdded, &BattlePassEndPopup::OnObjectAdded);
    // This also handles an earlier purchase that completes late.
    on([this](const UnlockPremiumBattlePassEvent&) {
        if (IsShown()) SuccessfulPurchase();
    });
}

void BattlePassEndPopup::Fill() {
    _steps = _pass->GetUnlockedTiers().Steps();
    _scrollview->ClearScrollItems();
    _scrollview->ItemCount = (_steps + 1) / 2;
    _scrollview->RefreshScrollItems();
    ScrollView& list = need(_scrollview->object().get<ScrollView>());
    const float around = _prizes->size().y - list.viewport().size().y;
    _prizes->setHeight(std::min(list.content().size().y + around, _highest));
    list.setVerticalPosition(1);
    _buyPriceLabel->Show(_pass->Theme().PremiumLastChanceIAPData->ProductId());
}

void BattlePassEndPopup::OnObjectAdded(int row, SceneObject& object) {
    if (!_pass) return;
    const auto& cells = need(object.get<BattlePassEndRowElement>());
    FillSlot(*cells.LeftRewards, 2 * row);
    FillSlot(*cells.RightRewards, 2 * row + 1);
}

void BattlePassEndPopup::FillSlot(BattlePassPremiumRewards& cell, int step) const {
    cell.object().setActive(step < _steps);
    if (step < _steps) cell.Setup(_pass->RewardStatus().PremiumRewards(step));
}

void BattlePassEndPopup::UI_BuyPremiumAndClaim() { Buy(*_pass->Theme().PremiumLastChanceIAPData); }

void BattlePassEndPopup::SuccessfulPurchase() {
    UI_ClosePopup_Confirm();
    _payout->ClaimAllAndEnd();
    SendClaimAnalytics(LastChanceOfferId, true);
}

void BattlePassEndPopup::UI_MissOutAndEndEvent() {
    _pass->EndEvent();
    UI_ClosePopup_Confirm();
    SendClaimAnalytics(LastChanceOfferId, false);
}
}  // namespace

CONTENT(BattlePassEndRowElement, LeftRewards, RightRewards)
CONTENT(BattlePassEndPopup, BASE(UIPanel_Popup), _prizes, _scrollview, _buyPriceLabel, ACTION(UI_BuyPremiumAndClaim),
        ACTION(UI_MissOutAndEndEvent))
OPENED_BY(BattlePassEndPopup, POPUP_BATTLEPASS_END, UIShowBattlePassEndedPopupEvent)
