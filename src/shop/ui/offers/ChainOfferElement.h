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

// One step of a chain of offers (widget shop/offers/ChainStep): its rewards and its price, a sugar padlock that cracks
// when the step comes to the front, and a tick when it is bought.
class ChainOfferElement : public Component {
public:
    static constexpr const char* AdPlacementId = "ChainOffer";

    // `transition` means that the step has just come to the front: the player then sees its padlock break.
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
    std::vector<Ref<SceneObject>> activeGroup, inactiveGroup;  // shown while the step is open, and while it is locked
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
