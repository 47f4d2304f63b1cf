#pragma once
#include <optional>

#include "core/application/FromLevel.h"
#include "engine/scene/scene.h"

class BattlePassLock;
class BattlePassPremiumRewards;
class BattlePassRewardItem;
class BattlePassService;
class BattlePassTierBadge;
class BattlePassTrack;
class IFTUEService;
class InfiniteScrollerPooledItemSpawner;
class ScrollView;
class UILocLabelTextMesh;

// The ladder of the pass's screen: a row for each tier, and the bonus stages below them. A place on it is counted in
// tiers: 0 is the badge of the free tier, and one more than the last tier is that of the bonus.
class BattlePassTierList : public Component {
public:
    void Rebuild();
    Event<int /*tier*/, bool /*premium*/> OnClaim;
    Event<> OnClaimBonus;
    void UI_ClaimBonus() { OnClaimBonus(); }

    // While a sequence runs it shows less than the player has. Without arguments, these end that.
    void ShowProgress(std::optional<float> place = {});
    void ShowPremiumLocked(bool isLocked = false);
    void OpenLock(int tier);

    int BonusPlace() const;
    void ScrollTo(float place);  // as near to the middle as the list's ends allow
    void ScrollToLatestItem();
    Vec3 PositionOf(float place) const;         // on the track, in the list's content
    BattlePassRewardItem* Row(int tier) const;  // null outside the window
    ScrollView& View() const { return *scrollView; }

protected:
    void Awake() override;

    Ref<InfiniteScrollerPooledItemSpawner> infiniteScroller;
    Ref<ScrollView> scrollView;
    float trackX = 0;
    Ref<SceneObject> BonusClaimButton;
    Ref<BattlePassLock> BonusLockedContainer;
    Ref<UILocLabelTextMesh> BonusClaimLabel, BonusNote;
    Ref<BattlePassPremiumRewards> BonusRewardUIs;
    Ref<BattlePassTierBadge> BonusTierIcon;
    Ref<BattlePassTrack> BonusUnlockedProgressFill;

private:
    void OnItemAdded(int tier, SceneObject& row);
    void UpdateBonusUI();
    void UpdateBonusProgress();
    float ShownProgress() const;
    bool ShowsPremium() const;

    FromLevel<BattlePassService> _pass;
    FromLevel<IFTUEService> _ftueService;
    std::optional<float> _shownProgress;
    bool _showsPremiumLocked = false;
};
