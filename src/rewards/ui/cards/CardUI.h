#pragma once
#include "core/types/Rarities.h"
#include "engine/base/scope.h"
#include "rewards/ui/cards/CollectibleTile.h"

class AddressableImage;
class CardInstance;
class ConfigService;
class Image;
class UILocLabelTextMesh;

// A card's tile (widget rewards/CardTile). Shows its art, what it boosts, its level, and the progress to the next
// level. The tile does not modify the card. `configOverride` is the campaign or event whose visual style the tile uses.
class CardUI : public CollectibleTile {
public:
    // Shows this card, disables taps, and hides the "active" and "recommended" badges. With `hideLockState`, a locked
    // card looks like one that has not been found yet.
    void SetCardData(CardInstance& card, bool forceLockedState = false, const std::string& configOverride = "",
                     bool hideLockState = false);
    // Shows only static data, such as the art.
    void SetData(CardInstance* card, const std::string& configOverride = "");
    void RefreshCardData(bool forceLockedState = false);
    CardInstance* Card() const { return _card.get(); }  // null if none is set or the card no longer exists

    void ShowActiveInLevelBadge(bool show);
    // Shows the "recommended" badge, or the goal badge if the card cannot be upgraded yet. Either one hides the
    // "active" badge.
    void ShowRecommendedBadge(bool show);
    void UpdateBadges();  // shows the badges that are set on the card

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

    // Cards that the player does not own are veiled: shown as a silhouette in a grey frame.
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

// Shows the name and icon of a rarity (widget rewards/RarityMarker).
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
