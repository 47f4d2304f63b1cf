#include "rewards/ui/screen/ChestOpeningUI.h"

#include <algorithm>

#include "core/save/SaveHolds.h"
#include "core/time/GameStateHold.h"
#include "engine/animation/animator.h"
#include "engine/base/error.h"
#include "engine/particles/particle_system.h"
#include "engine/world/showcase.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/assets/DynamicMonoManager.h"
#include "presentation/effects/animators/AnimatorEventReceiver.h"
#include "presentation/haptics/HapticsService.h"
#include "rewards/api/ChestMessages.h"
#include "rewards/api/RewardScreenPieces.h"
#include "rewards/chests/ChestFactory.h"
#include "rewards/chests/UnseenRewards.h"
#include "rewards/ui/cards/CollectibleTile.h"
#include "rewards/ui/screen/ChestRenderTextureController.h"
#include "rewards/ui/screen/ChestRewardTiles.h"
#include "rewards/ui/screen/DisplayedCopyCounts.h"
#include "rewards/ui/screen/MultiRewardFlowPopup.h"
#include "rewards/ui/screen/StageMotions.h"
#include "ui/tweening/TweenAnimator.h"
#include "ui/widgets/AdButtonUI.h"
#include "ui/widgets/AddressableImage.h"
#include "ui/widgets/ThemedHeadings.h"

CONTENT(ChestOpeningUI, tiles, chestImage, renderTextureTransform, renderTextureTweenAnimator, onBounceEvent,
        idleAnimationEventID, idleGlow, particleImage, landingParticle, openingParticle, tapToClaimCanvas,
        tapToContinueCanvas, chestTypeCanvas, remainingCardsGroup, rarityCanvas, rewardSummaryCanvas,
        chestSummaryButtonsForAdsCanvas, chestTypeText, remainingCardsText, rarityText, rarityTitle, rarityTitleSprites,
        bannerTagUI, adButtonUI, dropDelay, showFirstCardDelay, cardStartingPositionOffset, cardInitialScale,
        cardScaleOverride, introCard, cardScale, cardTurnAway, cardTurnBack, outroCard, cardSummaryDelay,
        cardSummaryDuration, cardSummaryFadOutDuration, cardSummaryRest, chestSummary, chestSummaryForButtons,
        chestSummaryMove, ACTION(OnTap), ACTION(OnClaimPress))

static constexpr float edgeOnDegrees = 85;  // the rotation at which a card switches from its back to its face
static constexpr double summaryFadeSeconds = 0.3;

Task<> ChestOpeningUI::StartSequence(std::shared_ptr<const ChestRewardResults> chest, DisplayedCopyCounts* counts,
                                     Ref<MultiRewardFlowPopup> flow, bool givesOneByOne, bool hasAdOffer) {
    CleanUpSequence();
    tiles->Prepare(*chest, *counts);
    bannerTagUI->Refresh(counts->CampaignId());
    LoadChest(chest->ChestType);
    if (!givesOneByOne) _cardCountShown = int(tiles->Rewards().size());
    co_await RevealChest(chest->ChestType);
    co_await (givesOneByOne ? RewardSlideOutSequence(flow) : ShowActivations(flow));
    {
        const GameStateHold state(GameStateTypes::ChestRewardSummary);
        co_await ShowRewardSummaryAnimation(hasAdOffer);
        const bool isDoubled = hasAdOffer && co_await OfferToDouble();
        if (isDoubled) {
            GrantDoubleRewards(*chest, *counts);  // granted first, so that closing the game now loses nothing
            tiles->ShowDoubled();
            co_await ShowRewardSummaryAnimation(false);
        }
        if (isDoubled || !hasAdOffer) {  // otherwise the player has just pressed "Collect"
            tapToContinueCanvas->FadeTo(1);
            co_await NextTap();
        }
        publish(ChestOpeningClosedEvent());
    }
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
}

void ChestOpeningUI::CleanUpSequence() {
    _idle = {};
    _intro.finish();
    _outro.stop();
    _chestMove.stop();
    renderTextureTweenAnimator->Stop();
    tiles->Clear();
    particleImage->clear();
    ShowAdButtons(false);
    for (const auto& group : {tapToClaimCanvas, tapToContinueCanvas, chestTypeCanvas, remainingCardsGroup, rarityCanvas,
                              rewardSummaryCanvas})
        group->SetAlpha(0);
    idleGlow->setActive(false);
    renderTextureTransform->object().setActive(false);
    _chestRenderTextureController->ResetChests();
    _cardCountShown = 0;
}

Task<> ChestOpeningUI::NextTap() {
    _isTapped = false;
    co_await until([this] { return _isTapped; });
}

Task<> ChestOpeningUI::PauseUnlessTapped(double length) {
    if (_isTapped) co_return;
    WaitForSeconds pause(length);
    co_await until([&] { return _isTapped || pause.over(); });
}

// These functions show and open the chest.

void ChestOpeningUI::LoadChest(ChestTypes type) {
    DynamicMonoManager* model = _chestFactory->GetChestVisual(type);
    if (!model) throw Error(format("The model of the {} chest did not load", enumName(type)));
    _chestRenderTextureController->SetChestVisual(*model);
    _chestRenderTextureController->SetControllerActive(true);
    _animator = model->GetReference<Animator>();
    _animator->object().setActive(false);
    _receiver = model->GetReference<AnimatorEventReceiver>();
    std::erase_if(_heardReceivers, [](const auto& heard) { return !heard; });
    if (std::ranges::none_of(_heardReceivers, [this](const auto& heard) { return heard.get() == _receiver.get(); })) {
        on(_receiver->OnEventPlayed, &ChestOpeningUI::OnChestEvent);
        _heardReceivers.push_back(_receiver);
    }

    chestTypeText->Set(_chestFactory->GetChestSettings(type).GetLocID());
    chestTypeCanvas->SetAlpha(1);
    tapToClaimCanvas->SetAlpha(1);
    chestImage->setShowcase(&_chestRenderTextureController->Texture());
    renderTextureTransform->setAnchoredPosition({});
    renderTextureTransform->object().setLocalScale({1, 1, 1});
    renderTextureTransform->object().setActive(true);
}

void ChestOpeningUI::OnChestEvent(const AnimationEventID& event) {
    if (&event == onBounceEvent.get()) {
        HapticsService::PlayHaptic(ImpactFeedbackStyle::Heavy);
        landingParticle->play();
    } else if (&event == idleAnimationEventID.get()) {
        idleGlow->setActive(true);
        openingParticle->play();
    }
}

Task<> ChestOpeningUI::RevealChest(ChestTypes type) {
    co_await seconds(dropDelay);
    _animator->object().setActive(true);
    _animator->setTrigger("Spawn");
    publish(UIChestPopupChestSpawnedEvent{type});
    co_await nextFrame();
    co_await NextTap();

    tapToClaimCanvas->FadeTo(0);
    chestTypeCanvas->FadeTo(0);
    _animator->setTrigger("Open");
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Heavy);
    publish(UIChestPopupChestOpenedEvent{type});
    co_await nextFrame();
    renderTextureTweenAnimator->Play();
    _idle = PlayIdle();
    SetRemainingRewards();
    OnOpened();
}

Task<> ChestOpeningUI::PlayIdle() {
    co_await seconds(0.3);
    _receiver->OnEventPlayed(*idleAnimationEventID);
    co_await seconds(0.1);
    if (_cardCountShown + 1 < std::ssize(tiles->Rewards())) remainingCardsGroup->FadeTo(1);
}

void ChestOpeningUI::SetRemainingRewards() {
    const auto remaining = std::ssize(tiles->Rewards()) - _cardCountShown - 1;
    if (remaining > 0)
        remainingCardsText->SetTextDirectly(format("{}", remaining));
    else
        remainingCardsGroup->FadeTo(0);
}

// These functions present single rewards before the summary appears.

Task<> ChestOpeningUI::RewardSlideOutSequence(Ref<MultiRewardFlowPopup> flow) {
    co_await seconds(showFirstCardDelay);
    tapToContinueCanvas->FadeTo(1);
    for (const RewardInfo& reward : tiles->Rewards()) {
        publish(ChestOpeningCardSwipeEvent{.Rarity = reward.SoundRarity, .Sequence = _cardCountShown});
        PlayEntrance(reward);
        {
            const Task<> countUp = reward.CopiesTile ? reward.CopiesTile->PlayCardRewardAmount() : Task<>();
            co_await NextTap();
        }
        Dismiss(reward);
        if (reward.ActivatedWumble.IsValid()) co_await flow->PlayMetaWumbleActivationChestFlow(reward.ActivatedWumble);
        co_await nextFrame();
    }
    _outro.finish();
    tapToContinueCanvas->FadeTo(0);
    co_await seconds(0.2);
}

// Presents the Wumbles that this chest has activated. Used if the rewards are not shown one by one.
Task<> ChestOpeningUI::ShowActivations(Ref<MultiRewardFlowPopup> flow) {
    for (const RewardInfo& reward : tiles->Rewards()) {
        if (reward.ActivatedWumble.IsValid()) co_await flow->PlayMetaWumbleActivationChestFlow(reward.ActivatedWumble);
    }
}

void ChestOpeningUI::PlayEntrance(const RewardInfo& reward) {
    SceneObject* tile = reward.Tile;
    const Vec2 chest =
        tile->parent()->rectangle()->toLocal(renderTextureTransform->toScreen(cardStartingPositionOffset));
    const auto place = [tile](Vec2 at) { tile->rectangle()->setAnchoredPosition(at); };
    const auto scale = [tile](float size) { tile->setLocalScale({size, size, 1}); };
    const auto turn = [tile](float degrees) { tile->setLocalRotation(Quat::fromEuler({0, degrees, 0})); };
    place(chest);
    scale(cardInitialScale);
    tile->setActive(true);
    _animator->setTrigger("Pop");

    MotionSequence intro(*this);
    intro.at(0, tween(*this, cardScale, cardInitialScale, cardScaleOverride, scale));
    intro.at(0, tween(*this, introCard, chest, {}, place));
    if (reward.CopiesTile) {
        const double edgeOn = cardTurnAway.delay + cardTurnAway.seconds;
        intro.at(0, tween(*this, cardTurnAway, 0.f, edgeOnDegrees, turn));
        intro.callAt(edgeOn, [this, &reward] {
            reward.CopiesTile->SetFaceUp(true);
            reward.CopiesTile->ShowRewardAmounts();
            ShowRarity(reward);
            particleImage->play();
        });
        intro.at(edgeOn, tween(*this, cardTurnBack, edgeOnDegrees, 0.f, turn));
    }
    _intro = intro;
}

void ChestOpeningUI::ShowRarity(const RewardInfo& reward) {
    rarityText->Set({LocID("RewardScreen_Rarity"), {reward.RarityName}});
    rarityTitle->setSprite(rarityTitleSprites[reward.Rarity]);
    rarityCanvas->FadeTo(1, {0.1});
    punchScale(*this, rarityCanvas->object());
}

void ChestOpeningUI::Dismiss(const RewardInfo& reward) {
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Medium);
    _outro.finish();
    _intro.finish();
    particleImage->clear();
    rarityCanvas->FadeTo(0);
    if (reward.CopiesTile) reward.CopiesTile->ResetCardGranting();
    _outro = reward.Group().FadeTo(0, outroCard).then([tile = reward.Tile] { tile->setActive(false); });
    ++_cardCountShown;
    SetRemainingRewards();
}

// These functions show the summary and offer to double the rewards.

Task<> ChestOpeningUI::ShowRewardSummaryAnimation(bool needsSpaceForButton) {
    rewardSummaryCanvas->FadeTo(1, {summaryFadeSeconds});
    MoveChestTo(needsSpaceForButton ? chestSummaryForButtons : chestSummary);
    tiles->ArrangeAsSummary();
    for (const RewardInfo& reward : tiles->Rewards()) {
        reward.Group().SetAlpha(0);
        reward.Tile->setActive(true);
        if (reward.CopiesTile) reward.CopiesTile->SetFaceUp(true);
    }
    _isTapped = false;
    co_await PauseUnlessTapped(summaryFadeSeconds);
    for (const RewardInfo& reward : tiles->Rewards()) {
        reward.Group().FadeTo(1, {cardSummaryDuration});
        punchScale(*this, *reward.Tile, {.by = reward.Tile->localScale() * 0.2f});
        if (auto* wumble = reward.Tile->getBelow<IMetaWumbleRewardTile>()) wumble->ResetForcedUnowned();
        if (reward.CopiesTile) {
            reward.CopiesTile->ResetCardGranting();
            reward.CopiesTile->TriggerCardReveal(cardSummaryFadOutDuration, cardSummaryDuration);
        }
        co_await PauseUnlessTapped(cardSummaryDelay);
    }
    co_await seconds(cardSummaryRest);
}

void ChestOpeningUI::MoveChestTo(const ChestPlace& place) {
    renderTextureTweenAnimator->Stop();
    const ChestPlace from{renderTextureTransform->anchoredPosition(), renderTextureTransform->object().localScale().x};
    _chestMove = tween(*this, chestSummaryMove, 0.f, 1.f, [this, from, place](float share) {
        const float scale = lerp(from.scale, place.scale, share);
        renderTextureTransform->setAnchoredPosition(lerp(from.position, place.position, share));
        renderTextureTransform->object().setLocalScale({scale, scale, 1});
    });
}

Task<bool> ChestOpeningUI::OfferToDouble() {
    _isAdWatched = _isClaimed = false;
    ShowAdButtons(true);
    co_await until([this] { return _isAdWatched || _isClaimed; });
    ShowAdButtons(false);
    co_return _isAdWatched;
}

void ChestOpeningUI::ShowAdButtons(bool areShown) {
    chestSummaryButtonsForAdsCanvas->SetAlpha(0);
    chestSummaryButtonsForAdsCanvas->object().setActive(areShown);
    if (!areShown) return adButtonUI->DeActivateAdButton();
    adButtonUI->ActivateAdButton(callback([this](const AdResult&) { _isAdWatched = true; }), "");
    chestSummaryButtonsForAdsCanvas->FadeTo(1, {summaryFadeSeconds});
}

void ChestOpeningUI::GrantDoubleRewards(const ChestRewardResults& chest, DisplayedCopyCounts& counts) {
    const SaveTransaction save("GrantDoubleRewards");
    ChestFactory::GrantLoot(chest, counts.ForceMainGame(), true);
    _unseenRewards->Double(chest);
    counts.AddUnseen(chest);
}
