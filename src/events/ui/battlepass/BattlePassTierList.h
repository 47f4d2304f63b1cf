#pragma once
#include <optional>

#include "core/application/InjectFromLevel.h"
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

// The ladder of the pass's screen: a row for each tier, and the bonus stages below them. A place on the ladder is
// counted in tiers: 0 is the badge of the free tier, and the bonus badge comes one after the last tier.
class BattlePassTierList : public Component {
public:
    void Rebuild();
    Event<int /*tier*/, bool /*premium*/> OnClaim;
    Event<> OnClaimBonus;
    void UI_ClaimBonus() { OnClaimBonus(); }

    // ShowProgress and ShowPremiumLocked let the list show less than the player has while a sequence runs. Without an
    // argument they show everything again.
    void ShowProgress(std::optional<float> place = {});
    void ShowPremiumLocked(bool isLocked = false);
    void OpenLock(int tier);

    int BonusPlace() const;
    void ScrollTo(float place);  // scrolls the place as near to the middle as the list allows
    void ScrollToLatestItem();
    Vec3 PositionOf(float place) const;         // where the place lies on the track, in the list's content
    BattlePassRewardItem* Row(int tier) const;  // null while the row is outside the window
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

    InjectFromLevel<BattlePassService> _pass;
    InjectFromLevel<IFTUEService> _ftueService;
    std::optional<float> _shownProgress;
    bool _showsPremiumLocked = false;
};
