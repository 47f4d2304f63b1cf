#pragma once
#include "engine/animation/motions.h"
#include "engine/base/scope.h"
#include "engine/scene/scene.h"
#include "rewards/api/RewardScreenPieces.h"

class ActiveCampaign;
class CardUI;
class CollectibleTile;
class UILocLabelTextMesh;

// Base class for the reward-screen steps in which a card or Wumble is unlocked. A tap ends the step.
class UnlockStep : public Component, public IRewardScreenStep {
public:
    void OnTap();

protected:
    Task<> Unlock(CollectibleTile* tile, int townLevel);

    Ref<UILocLabelTextMesh> townText;
    Ref<SceneObject> townGroup;
    Punch unlockAnim{.by = {1, 1, 1}, .seconds = 0.2, .vibrato = 10};

private:
    Inject<ActiveCampaign> _activeCampaign;
    Motion _punch;
    bool _wasTapped = false;
};

// Announces that a card can now be found, or that the player has won it (widget rewards/CardUnlock).
class CardUnlockUI : public UnlockStep {
public:
    Task<> Play(std::shared_ptr<const RewardResults> results) override;

protected:
    Ref<CardUI> cardUI;
    Ref<UILocLabelTextMesh> titleText;
};
