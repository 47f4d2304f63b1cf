#include "rewards/ui/cards/CardUI.h"

#include "core/config/ConfigService.h"
#include "core/text/TypeLocIds.h"
#include "engine/animation/animator.h"
#include "engine/canvas/label.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/cards/CardInstance.h"
#include "rewards/ui/cards/CopiesBar.h"
#include "ui/settings/UICardsSettings.h"
#include "ui/settings/UIMetaWumbleSettings.h"
#include "ui/widgets/AddressableImage.h"

CONTENT(CardUI, BASE(CollectibleTile), cardStatTypeText, cardTargetText, unlockLevelText, cardLevel, cardImage,
        cardBackgroundImage, cardBorderImage, cardSolidColorImage, cardbgOutlineColor, layoutGroupColor, ownedGroup,
        unOwnedGroup, lockedGroup, maxLevelGroup, dizurCardGroup, levelGroup, newCardIcon, activeBadgeGroup,
        recommendedBadgeGroup, goalBadgeGroup, cardTreatBoxParticle, cardLegendaryParticle, cardSpecialParticle,
        particlesGroup, veiledBackground, veiledArtColor, veiledTextColor, veilsUnOwned, ACTION(OnTapped))
CONTENT(RarityMarker, markerImage, rarityText)

static constexpr double UnlockSeconds = 0.5;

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
    BeginAnew();

    const CardData& data = card->CardData();
    cardStatTypeText->Set(data.CardStatTypeName);
    cardTargetText->Set(data.CardStatTargetName);
    ShowUnlockText();

    const CardRarityGroup& rarity =
        _configService->NeedDynamicConfig<UICardsSettings>(configOverride).GetCardRarity(data.RarityType);
    _titleColor = rarity.CardTopTitleColor;
    cardTreatBoxParticle->setActive(data.ShowTreatScrollingBackground);
    cardLegendaryParticle->setActive(data.RarityType == CardRarityTypes::Legendary);
    cardSpecialParticle->setActive(data.RarityType == CardRarityTypes::Special);
    cardBackgroundImage->SetSprite(rarity.RarityBackgroundSpriteId);
    ShowPart(*cardBorderImage, rarity.RarityBoarderSpriteId);
    cardSolidColorImage->setColor(rarity.RarityColor);
    cardbgOutlineColor->setColor(rarity.CardbgOutlineColor);
    layoutGroupColor->setColor(rarity.LayoutGroupColor);
    copiesBar->SetIcon(rarity.CardIconSpriteId);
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
    const bool looksLocked = (_card->Locked() || forceLockedState) && !_hideLockState;
    newCardIcon->setActive(_card->IsNewCard() && !forceLockedState);
    ShowState(looksLocked ? State::Locked : _card->OwnsCard() ? State::Owned : State::UnOwned);
    cardLevel->Set({LocID("Level_Short"), {std::to_string(_card->CardLevel())}});
    ShowProgress();
}

void CardUI::ShowState(State state) {
    const bool isOwned = state == State::Owned, isLocked = state == State::Locked;
    levelGroup->setActive(isOwned);
    ownedGroup->setActive(isOwned && !_card->IsMaxLevel());
    maxLevelGroup->setActive(isOwned && _card->IsMaxLevel());
    unOwnedGroup->setActive(state == State::UnOwned);
    lockedGroup->setActive(isLocked);
    dizurCardGroup->setActive(isLocked && _card->CardRarity() == CardRarityTypes::Special);

    const bool isVeiled = isLocked || (!isOwned && veilsUnOwned);
    cardBackgroundImage->SetOverrideSprite(isVeiled ? veiledBackground : "");
    layoutGroupColor->object().setActive(!isVeiled);
    cardImage->setColor(isVeiled ? veiledArtColor : Color());
    cardStatTypeText->TextMesh().setColor(isVeiled ? veiledTextColor : _titleColor);
    particlesGroup->setActive(!isVeiled);
}

void CardUI::ShowActiveInLevelBadge(bool show) { activeBadgeGroup->setActive(_activeInLevel = show); }

void CardUI::ShowRecommendedBadge(bool show) {
    recommendedBadgeGroup->setActive(show && _card->CanUpgrade());
    goalBadgeGroup->setActive(show && !_card->CanUpgrade());
    activeBadgeGroup->setActive(_activeInLevel && !show);
}

void CardUI::UpdateBadges() {
    if (!_card) return;
    ShowActiveInLevelBadge(_card->IsActiveBadge());
    ShowRecommendedBadge(_card->IsRecommendedBadge());
}

void CardUI::AllowCardTap(Callback<CardUI&> onPress, bool showIIcon) {
    _onCardPressed = onPress;
    AllowTap(showIIcon);
}

std::optional<CollectibleTile::Progress> CardUI::GetProgress() const {
    if (!_card) return {};
    return Progress{_card->CardAmount(), _card->GetNextUpgradeCostCards(), _card->HasEnoughCardsToUpgrade(),
                    _card->HasEnoughCurrencyToUpgrade()};
}

void CardUI::ResetCardGranting() {
    CollectibleTile::ResetCardGranting();
    RefreshCardData();
}

// These functions play the unlock animation.

void CardUI::UnlockCard() {
    if (!_card) return;
    ShowState(State::Locked);
    unlockAnimator->setTrigger("Unlock");
    _reset = ResetData();
}

Task<> CardUI::ResetData() {
    co_await seconds(UnlockSeconds);
    SetData(Card());
}

void CardUI::AEV_UnlockCardState() {
    if (_card) ShowState(_card->OwnsCard() ? State::Owned : State::UnOwned);
}

void RarityMarker::SetRarity(CardRarityTypes cardRarityType, const std::string& configOverride) {
    const auto& looks = _configService->NeedDynamicConfig<UICardsSettings>(configOverride);
    rarityText->Set(CardRarityLocIds(cardRarityType));
    markerImage->SetSprite(looks.GetCardRarity(cardRarityType).RarityMarkerSpriteId);
}

void RarityMarker::SetOutfitRarity(CardRarityTypes rarity) {
    SetRarity(rarity);
    rarityText->Set(OutfitRarityLocIds(rarity));
}

void RarityMarker::SetRarity(MetaWumbleRarityTypes rarity, const std::string& configOverride) {
    const auto& looks = _configService->NeedDynamicConfig<UIMetaWumbleSettings>(configOverride);
    rarityText->Set(MetaWumbleRarityLocIds(rarity));
    markerImage->SetSprite(looks.GetRarityGroup(rarity).RarityMarkerSpriteId);
}
