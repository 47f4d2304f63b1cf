#include "rewards/ui/cards/CardUI.h"

#include <cmath>

#include "core/config/ConfigService.h"
#include "core/text/NumberText.h"
#include "core/text/TypeLocIds.h"
#include "engine/animation/animator.h"
#include "engine/canvas/button.h"
#include "engine/canvas/group.h"
#include "engine/canvas/label.h"
#include "engine/particles/particle_system.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/CardMessages.h"
#include "rewards/cards/CardInstance.h"
#include "ui/settings/UICardsSettings.h"
#include "ui/tweening/TweenAnimator.h"
#include "ui/widgets/AddressableImage.h"
#include "ui/widgets/FillBar.h"

CONTENT(CardUI, AllowAutoRefresh, cardStatTypeText, cardTargetText, unlockLevelText, cardLevel, cardUpgradeProgressText,
        rewardCardText, cardImage, cardBackgroundImage, cardSolidColorImage, barFill, normalCardIcon,
        cardUpgradeProgressImage, ownedGroup, unOwnedGroup, lockedGroup, maxLevelGroup, dizurCardGroup, levelGroup,
        upgradeCardIcon, newCardIcon, activeBadgeGroup, recommendedBadgeGroup, cardInfoGroup, cardTreatBoxParticle,
        cardLegendaryParticle, cardSpecialParticle, particlesGroup, upgradeableBarGroup, cardBack, upgradeAnimatorTween,
        rewardCardGroup, upgradeableParticle, cardReveal, cardButton, unlockAnimator, veiledBackground, veiledArtColor,
        veiledTextColor, veilsUnOwned, collectingFill, enoughFill, unlockShake, ACTION(OnTapped))
CONTENT(RarityMarker, markerImage, rarityText)

static constexpr double SecondsBeforeCounting = 0.2, CountingSeconds = 1, UnlockSeconds = 0.5;
static constexpr Punch EnoughCardsPunch{.by = {0.5f, 0.5f, 0.5f}, .seconds = 0.2};

void CardUI::OnEnable() {
    if (AllowAutoRefresh) RefreshCardData();
}

void CardUI::SetCardData(CardInstance& card, bool forceLockedState, const std::string& configOverride,
                         bool hideLockState) {
    _reset = {};
    _hideLockState = hideLockState;
    _blockUpgradeBarUpdates = false;
    cardInfoGroup->setActive(false);
    SetData(&card, configOverride);
    RefreshCardData(forceLockedState);
    ShowActiveInLevelBadge(false);
    ShowRecommendedBadge(false);
}

void CardUI::SetData(CardInstance* card, const std::string& configOverride) {
    if (!card) return;
    _card = card;
    _reveal.stop();
    cardReveal->object().setActive(false);
    cardBack->setActive(false);
    cardButton->setEnabled(false);
    rewardCardGroup->object().setActive(false);

    const CardData& data = card->CardData();
    cardStatTypeText->Set(data.CardStatTypeName);
    cardTargetText->Set(data.CardStatTargetName);
    ShowUnlockText();

    const CardRarityGroup& rarity =
        _configService->GetDynamicConfig<UICardsSettings>(configOverride)->GetCardRarity(data.RarityType);
    _titleColor = rarity.CardTopTitleColor;
    cardTreatBoxParticle->setActive(data.ShowTreatScrollingBackground);
    cardLegendaryParticle->setActive(data.RarityType == CardRarityTypes::Legendary);
    cardSpecialParticle->setActive(data.RarityType == CardRarityTypes::Special);
    cardBackgroundImage->SetSprite(rarity.RarityBackgroundSpriteId);
    cardSolidColorImage->setColor(rarity.CardbgOutlineColor);
    normalCardIcon->setSprite(rarity.CardIconSpriteId);
    cardImage->SetSprite(data.CardIconAddress);
}

void CardUI::ShowUnlockText() {
    if (!_card->IsManuallyUnlocked())
        return unlockLevelText->Set({LocID("HUD_Quarry_utnrtyt"), {std::to_string(_card->UnlockLevel())}});
    const LocID message = _card->ManuallyUnlockMessage();
    unlockLevelText->Set(message ? message : LocID("Card_Locked_bafpggc"));
}

void CardUI::RefreshCardData(bool forceLockedState) {
    if (!_card) return;
    const bool isOwned = _card->OwnsCard() && !forceLockedState, isLocked = _card->Locked();
    newCardIcon->setActive(_card->IsNewCard() && !forceLockedState);
    ShowState(isOwned, !_card->OwnsCard() && (isLocked ? _hideLockState : !forceLockedState),
              (isLocked || forceLockedState) && !_hideLockState);
    cardLevel->Set({LocID("Level_Short"), {std::to_string(_card->CardLevel())}});
    UpdateCardAmountDisplay(GetCurrentAmount(), _card->GetNextUpgradeCostCards());
}

void CardUI::ShowState(bool isOwned, bool isUnOwned, bool isLocked) {
    levelGroup->setActive(isOwned);
    ownedGroup->setActive(isOwned && !_card->IsMaxLevel());
    maxLevelGroup->setActive(isOwned && _card->IsMaxLevel());
    unOwnedGroup->setActive(isUnOwned);
    lockedGroup->setActive(isLocked);
    dizurCardGroup->setActive(isLocked && _card->CardRarity() == CardRarityTypes::Special);

    const bool isVeiled = isLocked || (isUnOwned && veilsUnOwned);
    cardBackgroundImage->SetOverrideSprite(isVeiled ? veiledBackground : "");
    cardImage->setColor(isVeiled ? veiledArtColor : Color());
    cardStatTypeText->TextMesh().setColor(isVeiled ? veiledTextColor : _titleColor);
    particlesGroup->setActive(!isVeiled);
}

// Badges and taps.

void CardUI::ShowActiveInLevelBadge(bool show) { activeBadgeGroup->setActive(_activeInLevel = show); }

void CardUI::ShowRecommendedBadge(bool show) {
    recommendedBadgeGroup->setActive(show);
    activeBadgeGroup->setActive(_activeInLevel && !show);
}

void CardUI::UpdateBadges() {
    if (!_card) return;
    ShowActiveInLevelBadge(_card->IsActiveBadge());
    ShowRecommendedBadge(_card->IsRecommendedBadge());
}

void CardUI::AllowCardTap(Callback<CardUI&> onPress, bool showIIcon) {
    _onCardPressed = onPress;
    cardInfoGroup->setActive(showIIcon);
    cardButton->setEnabled(true);
}

// The bar.

int CardUI::GetCurrentAmount() const {
    if (_currentFakeAmount >= 0) return _currentFakeAmount;
    return _card ? _card->CardAmount() : 0;
}

void CardUI::UpdateCardAmountDisplay(int current, int max, bool tweenBar, bool force) {
    if (_blockUpgradeBarUpdates && !force) return;
    const float share = max > 0 ? float(current) / float(max) : 1;
    if (tweenBar)
        cardUpgradeProgressImage->FillTo(share);
    else
        cardUpgradeProgressImage->SetAmount(share);
    barFill->setSprite(share < 1 ? collectingFill : enoughFill);
    UpdateCardUpgradeIcon();
    cardUpgradeProgressText->SetTextDirectly(ToNormalSeparatorString(current) + "/" + ToNormalSeparatorString(max));
}

void CardUI::UpdateCardUpgradeIcon() {
    if (!_card) return;
    const bool hasEnough = _card->HasEnoughCardsToUpgrade();
    upgradeCardIcon->setActive(hasEnough);
    normalCardIcon->object().setActive(!hasEnough);
    // It plays by itself whenever it comes into sight.
    upgradeAnimatorTween->setEnabled(hasEnough && _card->HasEnoughCurrencyToUpgrade());
}

// As a reward.

void CardUI::SetCardRewardAmount(int amount) {
    rewardCardText->SetTextDirectly(format("x{}", amount));
    ShowRewardAmounts();
}

void CardUI::SetFakeCardRewardAmount(int startingAmount, int tempAmount) {
    _blockUpgradeBarUpdates = false;
    _tempAmountRewarded = tempAmount;
    _currentFakeAmount = startingAmount;
    if (_card) UpdateCardAmountDisplay(GetCurrentAmount() - tempAmount, _card->GetNextUpgradeCostCards());
    rewardCardText->SetTextDirectly(format("x{}", tempAmount));
}

void CardUI::ShowRewardAmounts() { rewardCardGroup->object().setActive(true); }

Task<> CardUI::PlayCardRewardAmount() {
    if (!_card) co_return;
    const int start = GetCurrentAmount() - _tempAmountRewarded, cost = _card->GetNextUpgradeCostCards();
    UpdateCardAmountDisplay(start, cost);
    co_await seconds(SecondsBeforeCounting);
    int previous = start;
    const auto countTo = [&](int shown, bool tweenBar) {
        UpdateCardAmountDisplay(shown, cost, tweenBar);
        if (shown != previous) publish(CardUpgradeTicksEvent());
        if (previous < cost && shown >= cost) CelebrateEnoughCards();
        previous = shown;
    };
    for (double counted = 0; counted <= CountingSeconds; counted += Game::current().frameTime()) {
        countTo(int(std::nearbyint(start + _tempAmountRewarded * counted / CountingSeconds)), true);
        co_await nextFrame();
    }
    countTo(GetCurrentAmount(), false);
}

void CardUI::CelebrateEnoughCards() {
    punchScale(*this, *upgradeableBarGroup, EnoughCardsPunch);
    upgradeableParticle->object().setActive(true);
    upgradeableParticle->play();
    publish(CardUpgradedUIEvent());
}

void CardUI::ResetCardGranting() {
    cardBack->setActive(false);
    upgradeableParticle->object().setActive(false);
    _blockUpgradeBarUpdates = true;
    upgradeAnimatorTween->object().setLocalScale({1, 1, 1});
    if (_card) UpdateCardAmountDisplay(GetCurrentAmount(), _card->GetNextUpgradeCostCards(), false, /*force*/ true);
}

void CardUI::TriggerCardReveal(float duration, float delay) {
    rewardCardGroup->object().setActive(false);
    cardReveal->object().setActive(true);
    cardReveal->setAlpha(1);
    _reveal.stop();
    _reveal = tween(*this, {.seconds = duration, .delay = delay}, 1.f, 0.f,
                    [this](float alpha) { cardReveal->setAlpha(alpha); });
    _reveal.then(callback(&CardUI::ShowRewardAmounts));
}

// The lock.

void CardUI::UnlockCard() {
    if (!_card) return;
    ShowState(/*isOwned*/ false, /*isUnOwned*/ false, /*isLocked*/ true);
    unlockAnimator->setTrigger("Unlock");
    _reset = ResetData();
}

Task<> CardUI::ResetData() {
    co_await seconds(UnlockSeconds);
    SetData(Card());
}

void CardUI::OnClipEvent(Animator&, const ClipEvent& event, float) {
    if (event.name == "AEV_UnlockCardState") AEV_UnlockCardState();
}

void CardUI::AEV_UnlockCardState() {
    if (!_card) return;
    shakeScale(*this, object(), unlockShake);
    ShowState(/*isOwned*/ false, /*isUnOwned*/ true, /*isLocked*/ false);
}

void RarityMarker::SetRarity(CardRarityTypes cardRarityType, const std::string& configOverride) {
    const auto* looks = _configService->GetDynamicConfig<UICardsSettings>(configOverride);
    rarityText->Set(CardRarityLocIds(cardRarityType));
    markerImage->SetSprite(looks->GetCardRarity(cardRarityType).RarityMarkerSpriteId);
}
