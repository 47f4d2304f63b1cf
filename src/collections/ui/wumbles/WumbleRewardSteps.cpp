#include "collections/api/MetaWumbleMessages.h"
#include "collections/api/MetaWumbleRewards.h"
#include "collections/ui/wumbles/AbilityViews.h"
#include "collections/ui/wumbles/MetaWumbleUI.h"
#include "collections/ui/wumbles/WumbleLooks.h"
#include "collections/ui/wumbles/WumbleStage.h"
#include "collections/wumbles/MetaWumbleService.h"
#include "core/application/InjectFromLevel.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/haptics/HapticsService.h"
#include "rewards/api/RewardResults.h"
#include "rewards/api/RewardScreenPieces.h"
#include "rewards/ui/cards/CardUI.h"
#include "rewards/ui/screen/UnlockStep.h"
#include "ui/lists/PooledItems.h"
#include "ui/rigs/CharacterImage.h"

namespace {
// The reward-screen step that shows that a Wumble can now be collected.
class MetaWumbleUnlockUI : public UnlockStep {
public:
    Task<> Play(std::shared_ptr<const RewardResults> results) override;

protected:
    Ref<MetaWumbleUI> metaWumbleUI;

private:
    InjectFromLevel<MetaWumbleService> _wumbles;
};

// Reveals a newly activated Wumble, which spins as a black silhouette until its colours appear. The reward screen waits
// for the reveal to finish.
class MagicWumbleActivationUI : public Component, public IRewardScreenPiece {
public:
    void Setup(const RewardResults& results, bool forceMainGame) override;
    bool IsReady() const override { return !_colouring.running(); }
    void CleanUpSequence() override;

protected:
    Ref<WumbleStage> stage;
    Ref<UILocLabelTextMesh> magicWumbleDisplayName;
    Ref<RarityMarker> magicWumbleRarityMarker;
    Ref<PooledItems> abilities;
    Ref<SceneObject> revealedGroup;
    WumbleStage::Spin spin{1440, 2, 3, Ease::InOutSine};
    float colorChangeDelay = 1.5f;

private:
    InjectFromLevel<MetaWumbleService> _wumbles;
    Motion _colouring;
};
}  // namespace

CONTENT(MetaWumbleUnlockUI, BASE(UnlockStep), metaWumbleUI)
CONTENT(MagicWumbleActivationUI, stage, magicWumbleDisplayName, magicWumbleRarityMarker, abilities, revealedGroup, spin,
        colorChangeDelay)

static constexpr double firstLookSeconds = 0.5;  // the minimum time for which the revealed Wumble is shown

Task<> MetaWumbleUnlockUI::Play(std::shared_ptr<const RewardResults> results) {
    const auto& unlocked = dynamic_cast<const RewardMetaWumbleUnlockResults&>(*results);
    MetaWumbleInstance* wumble = _wumbles->GetWumbleInstance(unlocked.WumbleID);
    if (!wumble) co_return;
    metaWumbleUI->SetMetaWumbleData(*wumble, {.ForceLocked = true});
    metaWumbleUI->Show3DRender();
    co_await Unlock(metaWumbleUI.get(), unlocked.levelUnlocked);
    metaWumbleUI->Return3DRender();
}

void MagicWumbleActivationUI::Setup(const RewardResults& results, bool forceMainGame) {
    const ElementId id = dynamic_cast<const RewardMetaWumbleActivationResults&>(results).MetaWumbleActivated;
    const MetaWumbleInstance* wumble = _wumbles->GetWumbleInstance(id, forceMainGame ? ConfigService::DEFAULT_ID : "");
    if (!wumble) return object().setActive(false);
    magicWumbleDisplayName->Set(wumble->Data.DisplayName);
    magicWumbleRarityMarker->SetRarity(wumble->Data.RarityType);
    MagicWumbleMiniAbilityUI::ShowAll(*abilities, *wumble);
    revealedGroup->setActive(false);
    publish(MagicWumbleRevealAudioTriggerEvent{wumble->Data.RarityType});

    const Color black{0, 0, 0, 1};
    stage->Show(wumble->Data);
    stage->Picture().setColor(black);
    stage->PlaySpinSequence(spin);
    _colouring = MotionSequence(*this)
                     .pause(colorChangeDelay)
                     .call([this] {
                         stage->Cheer();
                         revealedGroup->setActive(true);
                     })
                     .add(tween(*this, {0.1, Ease::OutSine}, black, Color(),
                                [this](Color tint) { stage->Picture().setColor(tint); }))
                     .pause(firstLookSeconds);
}

void MagicWumbleActivationUI::CleanUpSequence() {
    _colouring.stop();
    stage->Clear();
}
