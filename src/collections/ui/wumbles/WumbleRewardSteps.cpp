#include "collections/ui/wumbles/WumbleRewardSteps.h"

#include "collections/api/MetaWumbleMessages.h"
#include "collections/api/MetaWumbleRewards.h"
#include "collections/ui/wumbles/AbilityViews.h"
#include "collections/ui/wumbles/MetaWumbleUI.h"
#include "collections/ui/wumbles/WumbleLooks.h"
#include "collections/wumbles/MetaWumbleService.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/haptics/HapticsService.h"
#include "rewards/api/RewardResults.h"
#include "rewards/ui/cards/CardUI.h"
#include "ui/lists/PooledItems.h"
#include "ui/rigs/CharacterImage.h"

CONTENT(MetaWumbleRewardTile, "card", _card)
CONTENT(MetaWumbleUnlockUI, townText, townGroup, metaWumbleUI, unlockAnim, ACTION(OnTap))
CONTENT(MagicWumbleActivationUI, stage, magicWumbleDisplayName, magicWumbleRarityMarker, abilities, revealedGroup, spin,
        colorChangeDelay)

static constexpr double firstLookSeconds = 0.5;  // at a new one in its colours, also for who taps on and on

void MetaWumbleRewardTile::SetMetaWumbleData(ElementId id, bool forceUnownedState, const std::string& campaignId) {
    if (MetaWumbleInstance* wumble = _wumbles->GetWumbleInstance(id, campaignId))
        _card->SetMetaWumbleData(
            *wumble, {.ForceUnOwned = forceUnownedState && wumble->IsOwned(), .ConfigOverride = campaignId});
}

void MetaWumbleRewardTile::ResetForcedUnowned() { _card->ResetForcedUnowned(); }
void MetaWumbleRewardTile::SetFakeCardRewardAmount(int heldAfter, int gained) {
    _card->SetFakeCardRewardAmount(heldAfter, gained);
}
void MetaWumbleRewardTile::ShowRewardAmounts() { _card->ShowRewardAmounts(); }
void MetaWumbleRewardTile::SetFaceUp(bool isFaceUp) { _card->SetFaceUp(isFaceUp); }
Task<> MetaWumbleRewardTile::PlayRewardAmount() { return _card->PlayCardRewardAmount(); }
void MetaWumbleRewardTile::ResetCardGranting() { _card->ResetCardGranting(); }
void MetaWumbleRewardTile::TriggerCardReveal(float duration, float delay) { _card->TriggerCardReveal(duration, delay); }

Task<> MetaWumbleUnlockUI::Play(std::shared_ptr<const RewardResults> results) {
    const auto& unlocked = dynamic_cast<const RewardMetaWumbleUnlockResults&>(*results);
    co_await StartSequence({_wumbles->GetWumbleInstance(unlocked.WumbleID)}, unlocked.levelUnlocked);
}

Task<> MetaWumbleUnlockUI::StartSequence(std::vector<Ref<MetaWumbleInstance>> unlocked, int townLevel) {
    townGroup->setActive(!_activeCampaign->IsEvent());
    townText->Set(QuarryText(townLevel));
    for (const Ref<MetaWumbleInstance>& wumble : unlocked) {
        if (!wumble) continue;
        metaWumbleUI->SetMetaWumbleData(*wumble, {.ForceLocked = true});
        metaWumbleUI->Show3DRender();
        metaWumbleUI->UnlockCard();
        _punch = punchScale(*this, metaWumbleUI->object(), unlockAnim);
        _wasTapped = false;
        co_await until([this] { return _wasTapped; });
        HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
    }
    metaWumbleUI->Return3DRender();
}

void MetaWumbleUnlockUI::OnTap() {
    _wasTapped = true;
    _punch.finish();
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
