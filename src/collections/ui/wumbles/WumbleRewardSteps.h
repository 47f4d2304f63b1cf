#pragma once
#include "collections/ui/wumbles/WumbleStage.h"
#include "core/application/FromLevel.h"
#include "rewards/api/RewardPieces.h"

class ActiveCampaign;
class MetaWumbleInstance;
class MetaWumbleService;
class MetaWumbleUI;
class PooledItems;
class RarityMarker;
class UILocLabelTextMesh;

// What the Wumbles put on the reward screen.

// The card of one that has new copies.
class MetaWumbleRewardTile : public Component, public IMetaWumbleRewardTile {
public:
    void SetMetaWumbleData(ElementId wumble, bool forceUnownedState, const std::string& campaignId) override;
    void ResetForcedUnowned() override;
    void SetFakeCardRewardAmount(int heldAfter, int gained) override;
    void ShowRewardAmounts() override;
    void SetFaceUp(bool isFaceUp) override;
    Task<> PlayRewardAmount() override;
    void ResetCardGranting() override;
    void TriggerCardReveal(float duration, float delay) override;

protected:
    Ref<MetaWumbleUI> _card;

private:
    FromLevel<MetaWumbleService> _wumbles;
};

// Breaks the locks of those that a level brings, one for each tap.
class MetaWumbleUnlockUI : public Component, public IRewardSequence {
public:
    Task<> Play(std::shared_ptr<const RewardResults> results) override;
    Task<> StartSequence(std::vector<Ref<MetaWumbleInstance>> unlocked, int townLevel);
    void OnTap();

protected:
    Ref<UILocLabelTextMesh> townText;
    Ref<SceneObject> townGroup;
    Ref<MetaWumbleUI> metaWumbleUI;
    Punch unlockAnim{.by = {1, 1, 1}, .seconds = 0.2, .vibrato = 10};

private:
    Inject<ActiveCampaign> _activeCampaign;
    FromLevel<MetaWumbleService> _wumbles;
    Motion _punch;
    bool _wasTapped = false;
};

// One that has become active spins out of its silhouette. The screen waits for that, however it ends.
class MagicWumbleActivationUI : public Component, public IRewardPiece {
public:
    void Setup(const RewardResults& results, bool forceMainGame) override;
    bool IsReady() const override { return !_colouring.running(); }
    void CleanUpSequence() override;

protected:
    Ref<WumbleStage> stage;
    Ref<UILocLabelTextMesh> magicWumbleDisplayName;
    Ref<RarityMarker> magicWumbleRarityMarker;
    Ref<PooledItems> abilities;
    Ref<SceneObject> revealedGroup;  // comes with the colour
    WumbleStage::Spin spin{1440, 2, 3, Ease::InOutSine};
    float colorChangeDelay = 1.5f;

private:
    FromLevel<MetaWumbleService> _wumbles;
    Motion _colouring;
};
