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

// A tier as the screen shows it at present. While a sequence runs, the screen can show less than the player has.
struct BattlePassRowState {
    int Index = 0;
    float Progress = 0;  // the place on the ladder; 2.5 is half-way from tier 2 to tier 3
    bool Claimed = false, ClaimedPremium = false, HasPremium = false;
    bool TakesClaims = true;
    Callback<> OnClaimFree, OnClaimPremium;
};

// One tier in the pass's list: its free and its premium cell, and between them its badge on the track.
class BattlePassRewardItem : public Component {
public:
    void Setup(const BattlePassRowState& state, const BattlePassThemeSettings& theme);
    void SetupRewards(const RewardHolder& freeReward, const std::vector<RewardHolder>& premiumRewards);
    void SetProgress(float progress, const BattlePassThemeSettings& theme);  // also sets badge and claim buttons
    void PlayPremiumUnlockAnimation(const BattlePassThemeSettings& theme);
    GeneralRewardUI& FreeRewardUI() const;

    void UI_ClaimFree() { _state.OnClaimFree(); }
    void UI_ClaimPremium() { _state.OnClaimPremium(); }
    void UI_TouchFree();  // a tap on the reward itself: claims it, or shows what keeps it locked
    void UI_TouchPremium();

protected:
    Ref<BattlePassTrack> thisProgressFill, nextProgressFill;  // above the badge and below it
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
