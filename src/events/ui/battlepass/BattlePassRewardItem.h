#pragma once
#include "engine/scene/scene.h"

class AddressableImage;
class BattlePassLock;
class BattlePassPremiumRewards;
class BattlePassTierBadge;
class BattlePassTrack;
class CanvasGroup;
class GeneralRewardUI;
struct BattlePassThemeSettings;
struct RewardHolder;

// What the row of a tier displays. During an animation, this can be less than the player has.
struct BattlePassRowState {
    int Index = 0;
    float Progress = 0;  // the player's progress in tiers; 2.5 is halfway from tier 2 to tier 3
    bool Claimed = false, ClaimedPremium = false, HasPremium = false;
    bool TakesClaims = true;
    Callback<> OnClaimFree, OnClaimPremium;
};

// The row of a tier in the battle pass list. It has a cell for the free reward, a cell for the premium rewards, and the
// tier's badge on the progress line between them.
class BattlePassRewardItem : public Component {
public:
    void Setup(const BattlePassRowState& state, const BattlePassThemeSettings& theme);
    void SetupRewards(const RewardHolder& freeReward, const std::vector<RewardHolder>& premiumRewards);
    // Also updates the badge and the claim buttons.
    void SetProgress(float progress, const BattlePassThemeSettings& theme);
    void PlayPremiumUnlockAnimation(const BattlePassThemeSettings& theme);
    GeneralRewardUI& FreeRewardUI() const;

    void UI_ClaimFree() { _state.OnClaimFree(); }
    void UI_ClaimPremium() { _state.OnClaimPremium(); }
    void UI_TouchFree();  // called when the reward itself is tapped: claims it, or shows what keeps it locked
    void UI_TouchPremium();

protected:
    Ref<BattlePassTrack> thisProgressFill, nextProgressFill;  // the progress line above and below the badge
    Ref<BattlePassTierBadge> badge;
    Ref<GeneralRewardUI> freeRewardUI;
    Ref<BattlePassPremiumRewards> premiumRewardsUI;
    Ref<SceneObject> freeClaimButton, premiumClaimButton, freeClaimedContainer, premiumClaimedContainer;
    Ref<BattlePassLock> premiumLockedContainer;
    Ref<CanvasGroup> freeCanvasGroup, premiumCanvasGroup;
    Ref<AddressableImage> freeRewardFrameImage;
    float claimedAlpha = 0.7f;

private:
    bool IsReached() const { return _state.Progress >= float(_state.Index); }

    BattlePassRowState _state;
};
