#pragma once
#include "core/types/Rarities.h"
#include "engine/base/scope.h"
#include "rewards/ui/cards/CollectibleTile.h"

class AddressableImage;
class CardInstance;
class ConfigService;
class Image;
class UILocLabelTextMesh;

// The tile of a card, wherever one is shown (widget rewards/CardTile): its art, what it boosts, its level, and how near
// the next level is. The tile changes nothing about the card. A config override names the campaign or event whose looks
// the tile takes.
class CardUI : public CollectibleTile {
public:
    // Lets the tile show this card. With `hideLockState` a locked card looks like one that is not found yet. After this
    // call the tile takes no taps, and has neither the "active" nor the recommended badge.
    void SetCardData(CardInstance& card, bool forceLockedState = false, const std::string& configOverride = "",
                     bool hideLockState = false);
    void SetData(CardInstance* card, const std::string& configOverride = "");  // shows only what never changes
    void RefreshCardData(bool forceLockedState = false);
    CardInstance* Card() const { return _card.get(); }  // null once the card's level has ended

    void ShowActiveInLevelBadge(bool show);
    // This badge takes the place of the "active" badge. A card that cannot be upgraded yet gets the goal badge instead.
    void ShowRecommendedBadge(bool show);
    void UpdateBadges();  // shows the badges that the card has

    void AllowCardTap(Callback<CardUI&> onPress, bool showIIcon = false);
    void OnTapped() { _onCardPressed(*this); }

    void ResetCardGranting() override;
    void UnlockCard() override;
    void AEV_UnlockCardState() override;

protected:
    void OnEnable() override;
    std::optional<Progress> GetProgress() const override;

    Ref<UILocLabelTextMesh> cardStatTypeText, cardTargetText, unlockLevelText, cardLevel;
    Ref<AddressableImage> cardImage, cardBackgroundImage, cardBorderImage;
    Ref<Image> cardSolidColorImage, cardbgOutlineColor, layoutGroupColor;
    Ref<SceneObject> ownedGroup, unOwnedGroup, lockedGroup, maxLevelGroup, dizurCardGroup, levelGroup;
    Ref<SceneObject> newCardIcon, activeBadgeGroup, recommendedBadgeGroup, goalBadgeGroup;
    Ref<SceneObject> cardTreatBoxParticle, cardLegendaryParticle, cardSpecialParticle, particlesGroup;

    // A card that the player does not have is veiled: its art is a shadow in a grey frame.
    std::string veiledBackground;
    Color veiledArtColor, veiledTextColor;
    bool veilsUnOwned = true;  // if false, only a locked card is veiled

private:
    enum class State { Owned, UnOwned, Locked };
    void ShowState(State state);
    void ShowUnlockText();
    Task<> ResetData();

    Inject<ConfigService> _configService;
    Ref<CardInstance> _card;
    Callback<CardUI&> _onCardPressed;
    Color _titleColor;
    Task<> _reset;
    bool _hideLockState = false, _activeInLevel = false;
};

// The name of a rarity beside its sign (widget rewards/RarityMarker).
class RarityMarker : public Component {
public:
    void SetRarity(CardRarityTypes cardRarityType, const std::string& configOverride = "");
    void SetRarity(MetaWumbleRarityTypes rarity, const std::string& configOverride = "");
    void SetOutfitRarity(CardRarityTypes rarity);

protected:
    Ref<AddressableImage> markerImage;
    Ref<UILocLabelTextMesh> rarityText;

private:
    Inject<ConfigService> _configService;
};
