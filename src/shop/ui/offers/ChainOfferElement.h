#pragma once
#include "engine/animation/tween.h"
#include "engine/base/task.h"
#include "engine/scene/scene.h"

class AdButtonUI;
class Image;
class OfferPriceButton;
class OfferRewardsView;
class ParticleSystem;
struct IAPData;

// One step of a chain offer (widget shop/offers/ChainStep). Shows its rewards and price, a padlock that breaks when the
// step is unlocked, and a tick once it is bought.
class ChainOfferElement : public Component {
public:
    static constexpr const char* AdPlacementId = "ChainOffer";

    // `transition` is true if the step has just been unlocked. It then plays the animation of the breaking padlock.
    void SetChainOffer(bool locked, bool transition, int offerIndex, const IAPData& iapData,
                       Callback<ChainOfferElement&> onTryPurchase);
    void TriggerPurchaseSequence();
    void UI_PurchaseOffer() { _onTryPurchase(*this); }

    int OfferIndex() const { return _offerIndex; }
    bool IsLocked() const { return _locked; }
    OfferPriceButton& Price() const { return *costGroup; }

protected:
    Ref<OfferRewardsView> rewards;
    Ref<OfferPriceButton> costGroup;
    Ref<AdButtonUI> adButtonUI;
    Ref<SceneObject> buttonGroup, tickGroup;
    std::vector<Ref<SceneObject>> activeGroup, inactiveGroup;  // shown when unlocked and when locked, respectively
    Ref<Image> padlock;
    Ref<ParticleSystem> crumbs;
    std::string wholePadlock, crackedPadlock;
    float DelayPadLockOpening = 0.35f, DelayUpdateInfoOpening = 0.8f;  // in tenths of a second

private:
    void ShowPadlock(bool isShown);
    void ShowLook();
    Task<> BreakPadlock();
    void AdWatch_OnGiveReward();

    int _offerIndex = 0;
    bool _locked = false;
    Callback<ChainOfferElement&> _onTryPurchase;
    Task<> _unlocking;
    Motion _motion;
};
