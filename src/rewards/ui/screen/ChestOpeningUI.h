#pragma once
#include <map>

#include "core/application/InjectFromLevel.h"
#include "engine/animation/motions.h"
#include "engine/scene/scene.h"
#include "rewards/api/RewardResults.h"

class AdButtonUI;
class Animator;
class AnimatorEventReceiver;
class BannerTagUI;
class ChestFactory;
class ChestRenderTextureController;
class ChestRewardTiles;
class DisplayedCopyCounts;
class FadingGroup;
class Image;
class MultiRewardFlowPopup;
class ParticleSystem;
class ShowcaseImage;
class TweenAnimator;
class UILocLabelTextMesh;
class UnseenRewards;
struct AnimationEventID;
struct RewardInfo;

// Presents one chest on the reward screen. After a tap, its rewards are shown one by one and then in a summary, or only
// in the summary. They have already been granted. If the player doubles them by watching a video, the extra rewards are
// granted here.
class ChestOpeningUI : public Component {
public:
    // Completes when the player has closed the summary. Throws if the chest's model fails to load.
    Task<> StartSequence(std::shared_ptr<const ChestRewardResults> chest, DisplayedCopyCounts* counts,
                         Ref<MultiRewardFlowPopup> flow, bool givesOneByOne, bool hasAdOffer);
    void CleanUpSequence();
    Event<> OnOpened;

    void OnTap() { _isTapped = true; }
    void OnClaimPress() { _isClaimed = true; }

protected:
    // The chest's position and scale while the summary is shown.
    struct ChestPlace {
        Vec2 position;
        float scale = 1;
        FIELDS(position, scale)
    };

    Ref<ChestRewardTiles> tiles;
    Ref<ShowcaseImage> chestImage;
    Ref<Rectangle> renderTextureTransform;
    Ref<TweenAnimator> renderTextureTweenAnimator;  // plays when the chest opens
    Asset<AnimationEventID> onBounceEvent, idleAnimationEventID;
    Ref<SceneObject> idleGlow;
    Ref<ParticleSystem> particleImage, landingParticle, openingParticle;
    Ref<FadingGroup> tapToClaimCanvas, tapToContinueCanvas, chestTypeCanvas, remainingCardsGroup, rarityCanvas,
        rewardSummaryCanvas, chestSummaryButtonsForAdsCanvas;
    Ref<UILocLabelTextMesh> chestTypeText, remainingCardsText, rarityText;
    Ref<Image> rarityTitle;
    std::map<std::string, std::string> rarityTitleSprites;
    Ref<BannerTagUI> bannerTagUI;
    Ref<AdButtonUI> adButtonUI;

    float dropDelay = 0.3f, showFirstCardDelay = 0.35f;
    Vec2 cardStartingPositionOffset;  // a card's start position, relative to the chest
    float cardInitialScale = 0.2f, cardScaleOverride = 1;
    Timing introCard, cardScale, cardTurnAway, cardTurnBack, outroCard;
    float cardSummaryDelay = 0.06f, cardSummaryDuration = 0.2f, cardSummaryFadOutDuration = 0.2f;
    // Seconds before a tap can close the summary, because the player may still be tapping through the cards.
    float cardSummaryRest = 1;
    ChestPlace chestSummary, chestSummaryForButtons;
    Timing chestSummaryMove;

private:
    void LoadChest(ChestTypes type);
    void OnChestEvent(const AnimationEventID& event);
    Task<> RevealChest(ChestTypes type);
    Task<> PlayIdle();
    Task<> RewardSlideOutSequence(Ref<MultiRewardFlowPopup> flow);
    Task<> ShowActivations(Ref<MultiRewardFlowPopup> flow);
    void PlayEntrance(const RewardInfo& reward);
    void ShowRarity(const RewardInfo& reward);
    void Dismiss(const RewardInfo& reward);
    void SetRemainingRewards();
    Task<> ShowRewardSummaryAnimation(bool needsSpaceForButton);  // a tap shows all tiles at once
    void MoveChestTo(const ChestPlace& place);
    Task<bool> OfferToDouble();
    void ShowAdButtons(bool areShown);
    void GrantDoubleRewards(const ChestRewardResults& chest, DisplayedCopyCounts& counts);
    Task<> NextTap();
    Task<> PauseUnlessTapped(double length);

    Inject<ChestRenderTextureController> _chestRenderTextureController;
    Inject<UnseenRewards> _unseenRewards;
    InjectFromLevel<ChestFactory> _chestFactory;
    Ref<Animator> _animator;
    Ref<AnimatorEventReceiver> _receiver;
    // The receivers that this object has subscribed to. Prevents duplicate subscriptions when a chest model is reused.
    std::vector<Ref<AnimatorEventReceiver>> _heardReceivers;
    int _cardCountShown = 0;
    bool _isTapped = false, _isClaimed = false, _isAdWatched = false;
    Task<> _idle;
    Motion _intro, _outro, _chestMove;
};
