#pragma once
#include <optional>

#include "engine/animation/clip_event.h"
#include "engine/animation/motions.h"
#include "engine/scene/prefab.h"

class AddressableImage;
class Button;
class CanvasGroup;
class CopiesBar;
class TweenAnimator;
class UILocLabelTextMesh;

// Base class for card and Wumble tiles (widget rewards/CollectibleTile): the progress bar for copies, the presentation
// as a reward, and the unlock animation.
class CollectibleTile : public Component, public ClipListener {
public:
    bool AllowAutoRefresh = false;  // whether the tile refreshes itself when it is enabled

    void UpdateCardAmountDisplay(int current, int max, bool tweenBar = false, bool force = false);
    void UpdateCardUpgradeIcon();

    // These functions present the tile as a reward. The fake amount replaces the player's real number of copies on the
    // tile: it includes this reward, but no rewards that are shown later. It is kept until it is set again, even if the
    // tile shows another card.
    void SetCardRewardAmount(int amount);
    virtual void SetFakeCardRewardAmount(int startingAmount, int tempAmount);
    void ShowRewardAmounts();
    Task<> PlayCardRewardAmount();     // counts up to the fake amount
    virtual void ResetCardGranting();  // jumps to the fake amount, and freezes the bar there
    void TriggerCardReveal(float duration, float delay);
    void SetFaceUp(bool isFaceUp);
    int GetCurrentAmount() const;
    int GetTempAmountRewarded() const { return _tempAmountRewarded; }
    SceneObject& CardBack() const { return *cardBack; }

    virtual void UnlockCard() = 0;           // plays the unlock animation; see UnlockStep
    virtual void AEV_UnlockCardState() = 0;  // called by the unlock animation when the lock breaks
    void OnClipEvent(Animator& animator, const ClipEvent& event, float weight) override;

protected:
    struct Progress {
        int Amount = 0, Cost = 0;  // copies
        bool HasEnoughCopies = false, HasEnoughCurrency = false;
    };
    virtual std::optional<Progress> GetProgress() const = 0;  // empty if no card or Wumble is set

    void BeginAnew();  // turns the tile face up, hides the reward amount and disables taps
    void AllowTap(bool showInfoIcon);
    void ShowProgress();
    // Sets an optional part of the tile. An empty address hides the image, because the background already includes that
    // part.
    static void ShowPart(AddressableImage& image, const std::string& address);

    Ref<SceneObject> face, cardBack, cardInfoGroup;
    Ref<CopiesBar> copiesBar;
    Ref<UILocLabelTextMesh> rewardCardText;
    Ref<TweenAnimator> rewardCardGroup;
    Ref<CanvasGroup> cardReveal;
    Ref<Button> cardButton;
    Ref<Animator> unlockAnimator;  // only set on tiles that have an unlock animation
    Shake unlockShake{.strength = {0.2f, 0.2f, 0.2f}, .seconds = 0.2};

    int _currentFakeAmount = -1;
    bool _blockUpgradeBarUpdates = false;

private:
    Motion _reveal;
    int _tempAmountRewarded = 0;
};
