#include "shop/ui/offers/ChainOfferElement.h"

#include "core/save/SaveMessages.h"
#include "engine/animation/motions.h"
#include "engine/canvas/image.h"
#include "engine/particles/particle_system.h"
#include "engine/scene/prefab.h"
#include "shop/api/ShopMessages.h"
#include "shop/purchases/IAPData.h"
#include "shop/ui/offers/OfferPriceButton.h"
#include "shop/ui/offers/OfferRewardViews.h"
#include "ui/widgets/AdButtonUI.h"

CONTENT(ChainOfferElement, rewards, costGroup, adButtonUI, buttonGroup, tickGroup, activeGroup, inactiveGroup, padlock,
        crumbs, wholePadlock, crackedPadlock, DelayPadLockOpening, DelayUpdateInfoOpening, ACTION(UI_PurchaseOffer))

static Motion ScaleStepPart(LivingObject& owner, SceneObject& part, float from, float to, const Timing& timing) {
    return tween(owner, timing, from, to, [&part](float scale) { part.setLocalScale({scale, scale, 1}); });
}

void ChainOfferElement::SetChainOffer(bool locked, bool transition, int offerIndex, const IAPData& iapData,
                                      Callback<ChainOfferElement&> onTryPurchase) {
    _locked = locked;
    _offerIndex = offerIndex;
    _onTryPurchase = onTryPurchase;
    _unlocking = {};
    _motion.stop();
    buttonGroup->setLocalScale({1, 1, 1});
    tickGroup->setActive(false);
    rewards->Show(iapData.AllRewards, iapData.name());
    costGroup->Show(iapData);

    // Do this now, not after the padlock animation. Otherwise the player could claim the step without watching the ad.
    adButtonUI->object().setActive(iapData.OfferPurchaseType == OfferPurchaseTypes::AdWatch);
    adButtonUI->ActivateAdButton(callback([this](const AdResult&) { AdWatch_OnGiveReward(); }), AdPlacementId, locked,
                                 callback(&ChainOfferElement::UI_PurchaseOffer));

    ShowPadlock(locked || transition);
    if (transition)
        _unlocking = BreakPadlock();
    else
        ShowLook();
}

void ChainOfferElement::ShowPadlock(bool isShown) {
    padlock->object().setActive(isShown);
    padlock->object().setLocalScale({1, 1, 1});
    padlock->setSprite(wholePadlock);
}

void ChainOfferElement::ShowLook() {
    for (const Ref<SceneObject>& part : activeGroup) part->setActive(!_locked);
    for (const Ref<SceneObject>& part : inactiveGroup) part->setActive(_locked);
}

Task<> ChainOfferElement::BreakPadlock() {
    co_await seconds(DelayPadLockOpening / 10);
    publish(UIChainOfferLockAnimatesEvent());
    const double breaking = DelayUpdateInfoOpening / 10;
    padlock->setSprite(crackedPadlock);
    crumbs->play();
    shakeRotation(*this, padlock->object(), {.strength = {0, 0, 25}, .seconds = breaking, .vibrato = 20});
    _motion = ScaleStepPart(*this, padlock->object(), 1.3f, 0, {breaking, Ease::InBack});
    co_await seconds(breaking);
    padlock->object().setActive(false);
    ShowLook();
}

void ChainOfferElement::TriggerPurchaseSequence() {
    _motion.finish();
    tickGroup->setActive(true);
    tickGroup->setLocalScale({0, 0, 1});
    _motion = MotionSequence(*this)
                  .add(ScaleStepPart(*this, *buttonGroup, 1, 0, {0.2}))
                  .with(ScaleStepPart(*this, *tickGroup, 0, 0.5f, {0.2, Ease::OutBack}));
}

void ChainOfferElement::AdWatch_OnGiveReward() {
    UI_PurchaseOffer();
    publish(SaveGameEvent());
}
