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

// The list on the battle pass screen: a row for each tier, and the bonus stages below. A `place` is a position in the
// list, measured in tiers: 0 is the free tier's badge, and the bonus badge is one after the last tier's.
class BattlePassTierList : public Component {
public:
    void Rebuild();
    Event<int /*tier*/, bool /*premium*/> OnClaim;
    Event<> OnClaimBonus;
    void UI_ClaimBonus() { OnClaimBonus(); }

    // During an animation, ShowProgress and ShowPremiumLocked make the list show less than the player has. Called
    // without an argument, they show the current state again.
    void ShowProgress(std::optional<float> place = {});
    void ShowPremiumLocked(bool isLocked = false);
    void OpenLock(int tier);

    int BonusPlace() const;
    void ScrollTo(float place);  // centres the place as far as the list allows
    void ScrollToLatestItem();
    Vec3 PositionOf(float place) const;  // the place's position on the progress line, local to the list's content
    BattlePassRewardItem* Row(int tier) const;  // null while the row is scrolled out of view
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
