#include "events/ui/battlepass/BattlePassTierList.h"

#include <algorithm>
#include <utility>

#include "engine/base/need.h"
#include "engine/canvas/rectangle.h"
#include "engine/canvas/scroll_view.h"
#include "engine/scene/prefab.h"
#include "events/battlepass/BattlePassService.h"
#include "events/ui/battlepass/BattlePassMarks.h"
#include "events/ui/battlepass/BattlePassPremiumRewards.h"
#include "events/ui/battlepass/BattlePassRewardItem.h"
#include "events/ui/battlepass/GeneralRewardUI.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "tutorial/api/IFTUEService.h"
#include "ui/lists/InfiniteScroller.h"

CONTENT(BattlePassTierList, infiniteScroller, scrollView, trackX, BonusClaimButton, BonusLockedContainer,
        BonusClaimLabel, BonusNote, BonusRewardUIs, BonusTierIcon, BonusUnlockedProgressFill, ACTION(UI_ClaimBonus))

void BattlePassTierList::Awake() { on(infiniteScroller->OnObjectAdded, &BattlePassTierList::OnItemAdded); }

int BattlePassTierList::BonusPlace() const { return infiniteScroller->ItemCount; }

void BattlePassTierList::Rebuild() {
    infiniteScroller->ClearScrollItems();
    infiniteScroller->ItemCount = _pass->Theme().LastTier() + 1;
    infiniteScroller->RefreshScrollItems();
    UpdateBonusUI();
}

BattlePassRewardItem* BattlePassTierList::Row(int tier) const {
    SceneObject* row = infiniteScroller->GetItemById(tier);
    return row ? row->get<BattlePassRewardItem>() : nullptr;
}

float BattlePassTierList::ShownProgress() const {
    return _shownProgress ? *_shownProgress : _pass->Theme().PlaceOf(_pass->BattlePassCurrency());
}

bool BattlePassTierList::ShowsPremium() const { return _pass->SaveData().IsPremium && !_showsPremiumLocked; }

void BattlePassTierList::OnItemAdded(int tier, SceneObject& row) {
    const BattlePassThemeSettings* theme = _pass ? _pass->FindTheme() : nullptr;
    if (!theme || tier > theme->LastTier()) return;
    auto& item = need(row.get<BattlePassRewardItem>());
    item.FreeRewardUI().InfoButtonDisabled =
        tier == 0 && _ftueService->ActiveFTUE() == FTUESectionId::OnBattlePassFirstTime;
    item.Setup({.Index = tier,
                .Progress = ShownProgress(),
                .Claimed = _pass->RewardStatus().IsRewardClaimed(tier, false),
                .ClaimedPremium = _pass->RewardStatus().IsRewardClaimed(tier, true),
                .HasPremium = ShowsPremium(),
                .TakesClaims = _pass->BattlePassState() == BattlePassStates::Active,
                .OnClaimFree = callback([this, tier] { OnClaim(tier, false); }),
                .OnClaimPremium = callback([this, tier] { OnClaim(tier, true); })},
               *theme);
    item.SetupRewards(theme->Tier(tier).FreeReward, _pass->RewardStatus().PremiumRewards(tier));
}

void BattlePassTierList::UpdateBonusUI() {
    const BattlePassThemeSettings& theme = _pass->Theme();
    const int available = _pass->GetUnlockedBonusStages() - _pass->SaveData().ClaimedBonusRewards;
    const bool takesClaims = _pass->BattlePassState() == BattlePassStates::Active;
    BonusClaimButton->setActive(takesClaims && ShowsPremium() && available > 0);
    BonusClaimLabel->Set({LocID("Pass_ClaimBonus"), {std::to_string(available)}});
    BonusLockedContainer->SetLocked(!ShowsPremium());
    BonusNote->Set({LocID("Pass_BonusNote"), {std::to_string(theme.BonusRequiredPoints)}});
    BonusRewardUIs->Setup(theme.BonusRewards);
    BonusTierIcon->SetNumber(BonusPlace());
    UpdateBonusProgress();
}

void BattlePassTierList::UpdateBonusProgress() {
    const float beyond = ShownProgress() - float(BonusPlace());
    BonusUnlockedProgressFill->Fill(1 + 2 * beyond);
    BonusTierIcon->SetLook(_pass->Theme(), beyond >= 0, _pass->SaveData().IsPremium);
}

void BattlePassTierList::ShowProgress(std::optional<float> place) {
    if (std::exchange(_shownProgress, place) == place || !_pass) return;
    for (int tier = 0; tier < BonusPlace(); ++tier) {
        if (BattlePassRewardItem* row = Row(tier)) row->SetProgress(ShownProgress(), _pass->Theme());
    }
    UpdateBonusProgress();
}

void BattlePassTierList::ShowPremiumLocked(bool isLocked) {
    if (std::exchange(_showsPremiumLocked, isLocked) != isLocked && _pass) Rebuild();
}

void BattlePassTierList::OpenLock(int tier) {
    if (tier == BonusPlace()) BonusLockedContainer->BurstOpen();
    if (BattlePassRewardItem* row = Row(tier)) row->PlayPremiumUnlockAnimation(_pass->Theme());
}

Vec3 BattlePassTierList::PositionOf(float place) const {
    return {trackX, infiniteScroller->GetItemLocalPosition(0).y - (place + 0.5f) * infiniteScroller->ItemHeight, 0};
}

void BattlePassTierList::ScrollTo(float place) {
    const float window = scrollView->viewport().size().y, hidden = scrollView->content().size().y - window;
    const float depth = scrollView->content().rect().top() - PositionOf(place).y;
    scrollView->setVelocity({});
    if (hidden > 0) scrollView->setVerticalPosition(1 - clamp((depth - window / 2) / hidden, 0.f, 1.f));
    infiniteScroller->UpdateScrollItems();
}

void BattlePassTierList::ScrollToLatestItem() {
    ScrollTo(float(std::min(_pass->GetUnlockedTiers().Steps() - 1, BonusPlace())));
}
