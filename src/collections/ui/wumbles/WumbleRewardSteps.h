#pragma once
#include "collections/ui/wumbles/WumbleStage.h"
#include "core/application/FromLevel.h"
#include "rewards/api/RewardPieces.h"
#include "rewards/ui/screen/UnlockStep.h"

class MetaWumbleService;
class MetaWumbleUI;
class PooledItems;
class RarityMarker;
class UILocLabelTextMesh;

// What the Wumbles put on the reward screen.

// One becomes available.
class MetaWumbleUnlockUI : public UnlockStep {
public:
    Task<> Play(std::shared_ptr<const RewardResults> results) override;

protected:
    Ref<MetaWumbleUI> metaWumbleUI;

private:
    FromLevel<MetaWumbleService> _wumbles;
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
