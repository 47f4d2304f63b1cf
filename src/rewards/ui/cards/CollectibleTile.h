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

// What the tiles of cards and Wumbles have in common (widget rewards/CollectibleTile): the bar of copies, how they are
// presented as a reward, and the lock that breaks.
class CollectibleTile : public Component, public ClipListener {
public:
    bool AllowAutoRefresh = false;  // whether the tile refreshes itself when it is switched on

    void UpdateCardAmountDisplay(int current, int max, bool tweenBar = false, bool force = false);
    void UpdateCardUpgradeIcon();

    // These functions present the tile as a reward. A fake amount is what the player has including the reward. The tile
    // keeps showing the fake amount, even for another card, until it is set again.
    void SetCardRewardAmount(int amount);
    virtual void SetFakeCardRewardAmount(int startingAmount, int tempAmount);
    void ShowRewardAmounts();
    Task<> PlayCardRewardAmount();     // counts up to the fake amount
    virtual void ResetCardGranting();  // the bar jumps to the fake amount and stays there
    void TriggerCardReveal(float duration, float delay);
    void SetFaceUp(bool isFaceUp);
    int GetCurrentAmount() const;
    int GetTempAmountRewarded() const { return _tempAmountRewarded; }
    SceneObject& CardBack() const { return *cardBack; }

    virtual void UnlockCard() = 0;           // shows how the lock breaks; see UnlockStep
    virtual void AEV_UnlockCardState() = 0;  // called when the lock has burst
    void OnClipEvent(Animator& animator, const ClipEvent& event, float weight) override;

protected:
    struct Progress {
        int Amount = 0, Cost = 0;  // copies
        bool HasEnoughCopies = false, HasEnoughCurrency = false;
    };
    virtual std::optional<Progress> GetProgress() const = 0;  // empty while the tile shows nothing

    void BeginAnew();  // turns the tile face up, hides its reward and ignores taps
    void AllowTap(bool showInfoIcon);
    void ShowProgress();
    // An empty address hides the image: the background has that part painted in.
    static void ShowPart(AddressableImage& image, const std::string& address);

    Ref<SceneObject> face, cardBack, cardInfoGroup;
    Ref<CopiesBar> copiesBar;
    Ref<UILocLabelTextMesh> rewardCardText;
    Ref<TweenAnimator> rewardCardGroup;
    Ref<CanvasGroup> cardReveal;
    Ref<Button> cardButton;
    Ref<Animator> unlockAnimator;  // only on tiles that can show the lock breaking
    Shake unlockShake{.strength = {0.2f, 0.2f, 0.2f}, .seconds = 0.2};

    int _currentFakeAmount = -1;
    bool _blockUpgradeBarUpdates = false;

private:
    Motion _reveal;
    int _tempAmountRewarded = 0;
};
