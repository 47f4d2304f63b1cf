#include "events/ui/battlepass/BattlePassRewardItem.h"

#include "engine/canvas/group.h"
#include "engine/scene/prefab.h"
#include "events/battlepass/BattlePassThemeSettings.h"
#include "events/ui/battlepass/BattlePassMarks.h"
#include "events/ui/battlepass/BattlePassPremiumRewards.h"
#include "events/ui/battlepass/GeneralRewardUI.h"
#include "ui/widgets/AddressableImage.h"
#include "ui/widgets/LockNote.h"

CONTENT(BattlePassRewardItem, thisProgressFill, nextProgressFill, badge, freeRewardUI, premiumRewardsUI,
        freeClaimButton, premiumClaimButton, freeClaimedContainer, premiumClaimedContainer, premiumLockedContainer,
        freeCanvasGroup, premiumCanvasGroup, freeRewardFrameImage, claimedAlpha, ACTION(UI_ClaimFree),
        ACTION(UI_ClaimPremium), ACTION(UI_TouchFree), ACTION(UI_TouchPremium))

GeneralRewardUI& BattlePassRewardItem::FreeRewardUI() const { return *freeRewardUI; }

void BattlePassRewardItem::Setup(const BattlePassRowState& state, const BattlePassThemeSettings& theme) {
    _state = state;
    badge->SetNumber(state.Index);
    freeRewardFrameImage->SetSprite(theme.FreeRewardFrame);
    freeCanvasGroup->setAlpha(state.Claimed ? claimedAlpha : 1);
    premiumCanvasGroup->setAlpha(state.ClaimedPremium ? claimedAlpha : 1);
    freeClaimedContainer->setActive(state.Claimed);
    premiumClaimedContainer->setActive(state.ClaimedPremium);
    premiumLockedContainer->SetLocked(!state.HasPremium);
    SetProgress(state.Progress, theme);
}

void BattlePassRewardItem::SetupRewards(const RewardHolder& freeReward,
                                        const std::vector<RewardHolder>& premiumRewards) {
    freeRewardUI->SetupReward(freeReward);
    premiumRewardsUI->Setup(premiumRewards);
}

// The progress line between two badges runs through the lower half of one row and the upper half of the next.
void BattlePassRewardItem::SetProgress(float progress, const BattlePassThemeSettings& theme) {
    _state.Progress = progress;
    const float beyond = progress - float(_state.Index);
    thisProgressFill->Fill(1 + 2 * beyond);
    nextProgressFill->Fill(2 * beyond);
    badge->SetLook(theme, IsReached(), _state.HasPremium);
    const bool pays = IsReached() && _state.TakesClaims;
    freeClaimButton->setActive(pays && !_state.Claimed);
    premiumClaimButton->setActive(pays && _state.HasPremium && !_state.ClaimedPremium);
}

void BattlePassRewardItem::PlayPremiumUnlockAnimation(const BattlePassThemeSettings& theme) {
    premiumLockedContainer->BurstOpen();
    badge->SetLook(theme, IsReached(), true);
}

void BattlePassRewardItem::UI_TouchFree() {
    if (freeClaimButton->active())
        UI_ClaimFree();
    else if (!IsReached())
        LockNote::Wobble(*this, badge->object());
}

void BattlePassRewardItem::UI_TouchPremium() {
    if (premiumClaimButton->active())
        UI_ClaimPremium();
    else if (!_state.HasPremium)
        LockNote::Wobble(*this, premiumLockedContainer->object());
    else if (!IsReached())
        LockNote::Wobble(*this, badge->object());
}
