#pragma once
#include "core/types/StatTypes.h"
#include "engine/animation/clip_event.h"
#include "engine/animation/motions.h"
#include "engine/base/scope.h"
#include "engine/scene/scene.h"

class AddressableImage;
class Button;
class CanvasGroup;
class CardInstance;
class ConfigService;
class FillBar;
class Image;
class ParticleSystem;
class TweenAnimator;
class UILocLabelTextMesh;

// The tile of a card, wherever one is shown (widget rewards/CardTile): its art, what it boosts, its level, and how near
// its next one is. It only reads its card. A config override names the campaign or event whose looks it takes.
class CardUI : public Component, public ClipListener {
public:
    // With `hideLockState` a locked card looks like one that is not found yet. A tile that is bound anew has no badge
    // and takes no taps.
    void SetCardData(CardInstance& card, bool forceLockedState = false, const std::string& configOverride = "",
                     bool hideLockState = false);
    void SetData(CardInstance* card, const std::string& configOverride = "");  // only what never changes
    void RefreshCardData(bool forceLockedState = false);
    CardInstance* Card() const { return _card.get(); }  // null once its level has ended
    bool AllowAutoRefresh = false;                      // whenever it is switched on

    void ShowActiveInLevelBadge(bool show);
    void ShowRecommendedBadge(bool show);  // in place of the other one
    void UpdateBadges();                   // as the card has them

    void AllowCardTap(Callback<CardUI&> onPress, bool showIIcon = false);
    void OnTapped() { _onCardPressed(*this); }

    void UpdateCardAmountDisplay(int current, int max, bool tweenBar = false, bool force = false);
    void UpdateCardUpgradeIcon();

    // As a reward. A fake amount is what the player has with the reward; it stays, also for the tile's next card.
    void SetCardRewardAmount(int amount);
    void SetFakeCardRewardAmount(int startingAmount, int tempAmount);
    void ShowRewardAmounts();
    Task<> PlayCardRewardAmount();  // counts up to it
    void ResetCardGranting();       // the bar jumps there and stays
    void TriggerCardReveal(float duration, float delay);
    int GetCurrentAmount() const;
    int GetTempAmountRewarded() const { return _tempAmountRewarded; }
    SceneObject& CardBack() const { return *cardBack; }

    void UnlockCard();  // its lock breaks; see the widget rewards/CardUnlock
    void AEV_UnlockCardState();
    void OnClipEvent(Animator& animator, const ClipEvent& event, float weight) override;

protected:
    void OnEnable() override;

    Ref<UILocLabelTextMesh> cardStatTypeText, cardTargetText, unlockLevelText, cardLevel, cardUpgradeProgressText,
        rewardCardText;
    Ref<AddressableImage> cardImage, cardBackgroundImage;
    Ref<Image> cardSolidColorImage, barFill, normalCardIcon;
    Ref<FillBar> cardUpgradeProgressImage;
    Ref<SceneObject> ownedGroup, unOwnedGroup, lockedGroup, maxLevelGroup, dizurCardGroup, levelGroup;
    Ref<SceneObject> upgradeCardIcon, newCardIcon, activeBadgeGroup, recommendedBadgeGroup, cardInfoGroup;
    Ref<SceneObject> cardTreatBoxParticle, cardLegendaryParticle, cardSpecialParticle, particlesGroup;
    Ref<SceneObject> upgradeableBarGroup, cardBack;
    Ref<TweenAnimator> upgradeAnimatorTween, rewardCardGroup;
    Ref<ParticleSystem> upgradeableParticle;
    Ref<CanvasGroup> cardReveal;
    Ref<Button> cardButton;
    Ref<Animator> unlockAnimator;  // only where it is unlocked

    // A card that the player does not have is a shadow in a grey frame.
    std::string veiledBackground;
    Color veiledArtColor, veiledTextColor;
    bool veilsUnOwned = true;  // else only a locked one

    std::string collectingFill, enoughFill;
    Shake unlockShake{.strength = {0.2f, 0.2f, 0.2f}, .seconds = 0.2};

private:
    void ShowState(bool isOwned, bool isUnOwned, bool isLocked);
    void ShowUnlockText();
    void CelebrateEnoughCards();
    Task<> ResetData();

    Inject<ConfigService> _configService;
    Ref<CardInstance> _card;
    Callback<CardUI&> _onCardPressed;
    Color _titleColor;
    Motion _reveal;
    Task<> _reset;
    int _tempAmountRewarded = 0, _currentFakeAmount = -1;
    bool _blockUpgradeBarUpdates = false, _hideLockState = false, _activeInLevel = false;
};

// The name of a rarity beside its sign (widget rewards/RarityMarker).
class RarityMarker : public Component {
public:
    void SetRarity(CardRarityTypes cardRarityType, const std::string& configOverride = "");

protected:
    Ref<AddressableImage> markerImage;
    Ref<UILocLabelTextMesh> rarityText;

private:
    Inject<ConfigService> _configService;
};
