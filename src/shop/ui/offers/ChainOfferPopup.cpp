#include <algorithm>
#include <utility>

#include "engine/animation/motions.h"
#include "engine/canvas/group.h"
#include "engine/input/pointer.h"
#include "engine/particles/particle_system.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "shop/api/OfferMessages.h"
#include "shop/api/ShopMessages.h"
#include "shop/api/ShopPanelIds.h"
#include "shop/purchases/IAPData.h"
#include "shop/ui/offers/BaseOfferPopup.h"
#include "shop/ui/offers/ChainOfferElement.h"
#include "shop/ui/offers/OfferPriceButton.h"
#include "ui/panels/OpenedBy.h"

namespace {
// Shows the next steps of a chain offer, one per slot. Only the step in the first slot can be bought. It then shrinks
// away, and the later steps move up by one slot. There are two prefabs, with one and with two columns of slots.
class ChainOfferPopup : public SubOffersPopup {
public:
    template <class Message>
    void OnShowPopup(const Message& message) {
        const SharedOffer offer = FindOffer(OfferTypes::ChainOffer);
        if (!offer) return;
        StopMoving();
        ShowHeading(*offer, message.OverrideTitleLocID, message.OverrideSubTitleLocID);
        LayOutChain(*offer, false);
        ShowPopupOf(offer);
    }

protected:
    void OnPurchasedOffer() override { publish(UIChainOfferClaimedEvent()); }
    void AfterRewards() override { _claim = PlayClaimSequence(); }
    void OnHideCalled() override {
        StopMoving();
        SubOffersPopup::OnHideCalled();
    }

    std::vector<Ref<Rectangle>> allChainOfferParentGroups;    // the slots, in order
    std::vector<Ref<ChainOfferElement>> allChainOfferGroups;  // the step in each slot
    std::vector<Ref<SceneObject>> strings;                    // the liquorice string between each slot and the next
    std::vector<Ref<SceneObject>> crumbs;                     // shown in empty slots; the first slot has none
    Ref<SceneObject> toolTip, allOffersGroup, noOffersGroup, touchInputBlocker, discountGroup;
    Ref<ParticleSystem> allOffersPurchasedParticleGroup, discountPfx;
    Ref<UILocLabelTextMesh> discountText;
    Punch discountPunch{.vibrato = 10};
    Timing shrinking{0.3, Ease::OutBack}, sliding{0.3, Ease::OutBack};
    double transitionIncrementalDelay = 0.05;  // extra delay for each further slot, in seconds

private:
    static constexpr double TickSeconds = 0.4, ToolTipSeconds = 2;
    static constexpr float Sway = 50, EntryDistance = 540;

    void StopMoving() {
        _claim = {};
        for (Motion& motion : std::exchange(_motions, {})) motion.stop();
        touchInputBlocker->setActive(false);
        HideToolTip();
    }

    void LayOutChain(const OfferInstance& offer, bool transition) {
        const std::optional<int> front = offer.GetLatestOfferIndex();
        allOffersPurchasedParticleGroup->clear();
        allOffersGroup->setActive(front.has_value());
        subText->object().setActive(front.has_value());
        noOffersGroup->setActive(!front);
        if (!front) {
            discountGroup->setActive(false);
            if (transition) allOffersPurchasedParticleGroup->play();
            return;
        }
        ShowDiscount(DiscountOf(offer, *front), transition);
        for (size_t slot = 0; slot < allChainOfferGroups.size(); ++slot) {
            ChainOfferElement& step = *allChainOfferGroups[slot];
            const int index = *front + int(slot);
            const bool isUsed = index < offer.SubOfferCount();
            step.object().setActive(isUsed);
            if (slot > 0) strings.at(slot - 1)->setActive(isUsed);
            // Show crumbs only in empty slots, because a step that is still transparent would not cover them.
            if (slot > 0) crumbs.at(slot - 1)->setActive(!isUsed);
            if (!isUsed) continue;
            step.SetChainOffer(slot > 0, transition && slot == 0, index, offer.SubOffer(index),
                               callback(&ChainOfferPopup::UI_BuyIAP));
            MoveIntoSlot(step.object(), slot, transition);
        }
    }

    // Returns the discount text of the next discounted step, from `front` on. If there is none, returns that of the
    // closest discounted step before `front`.
    static std::string DiscountOf(const OfferInstance& offer, int front) {
        const auto firstFrom = [&](int index, int direction) {
            for (; index >= 0 && index < offer.SubOfferCount(); index += direction) {
                if (offer.SubOffer(index).ShowDiscount) return offer.SubOffer(index).DiscountText;
            }
            return std::string();
        };
        const std::string ahead = firstFrom(front, 1);
        return ahead.empty() ? firstFrom(front - 1, -1) : ahead;
    }

    void ShowDiscount(const std::string& text, bool transition) {
        discountGroup->setActive(!text.empty());
        discountText->SetTextDirectly(text);
        if (std::exchange(_lastDiscount, text) == text || !transition) return;
        discountPfx->play();
        punchScale(*this, *discountGroup, discountPunch);
    }

    void MoveIntoSlot(SceneObject& step, size_t index, bool transition) {
        Rectangle &place = *step.rectangle(), &slot = *allChainOfferParentGroups.at(index);
        const Vec2 from =
            step.parent()->rectangle()->anchoredPosition() + place.anchoredPosition() - slot.anchoredPosition();
        step.setParent(&slot.object(), false);
        step.setLocalScale({1, 1, 1});
        place.setAnchoredPosition(transition ? from : Vec2());
        if (!transition) return step.get<CanvasGroup>()->setAlpha(1);

        // The step also sways as it moves: upwards when it moves sideways, and sideways when it moves up.
        const Vec3 sway = from.y >= 0 ? Vec3{0, Sway, 0} : Vec3{slot.anchoredPosition().x > 0 ? -Sway : Sway, 0, 0};
        Timing timing = sliding;
        const double delay = std::exchange(timing.delay, 0) + transitionIncrementalDelay * double(index);
        const auto begin = [this, &step, sway] {
            step.get<CanvasGroup>()->setAlpha(1);
            const Punch swing{.by = sway, .seconds = sliding.seconds, .vibrato = 0, .elasticity = 0};
            punchPosition(*this, *step.children().front(), swing);
            punchScale(*this, step, {.seconds = sliding.seconds, .vibrato = 0, .elasticity = 0});
            publish(UIChainOfferMovesToNewPositionEvent());
        };
        const auto moveTo = [&place](Vec2 position) { place.setAnchoredPosition(position); };
        _motions.push_back(MotionSequence(*this).pause(delay).call(begin).add(tween(*this, timing, from, {}, moveTo)));
    }

    Task<> PlayClaimSequence() {
        touchInputBlocker->setActive(true);
        HideToolTip();
        publish(UIChainOfferClaimedTickAppearsEvent());
        SceneObject& bought = allChainOfferGroups.front()->object();
        allChainOfferGroups.front()->TriggerPurchaseSequence();
        co_await seconds(TickSeconds);

        publish(UIChainOfferOfferDisappearsEvent());
        _motions = {
            tween(*this, shrinking, 1.f, 0.f, [&bought](float scale) { bought.setLocalScale({scale, scale, 1}); })};
        co_await endOf(_motions.back());

        std::ranges::rotate(allChainOfferGroups, allChainOfferGroups.begin() + 1);
        bought.get<CanvasGroup>()->setAlpha(0);
        bought.setParent(&allChainOfferParentGroups.back()->object(), false);
        bought.rectangle()->setAnchoredPosition({EntryDistance, 0});
        LayOutChain(*_shownOffer, true);
        co_await endOf(_motions.back());
        touchInputBlocker->setActive(false);
    }

    void UI_BuyIAP(ChainOfferElement& step) {
        HideToolTip();
        if (!step.IsLocked()) return Buy(step.OfferIndex(), step.Price().PriceText());
        _toolTipTimer = ShowToolTip(step.Price().object().position());
        publish(UIChainOfferTapLockedOfferEvent());
    }

    Task<> ShowToolTip(Vec3 position) {
        toolTip->setPosition(position);
        toolTip->setActive(true);
        const double end = Game::current().time() + ToolTipSeconds;
        co_await seconds(0.1);  // ignore the tap that opened the tooltip
        co_await until([end] { return Pointer::current().pressed() || Game::current().time() >= end; });
        toolTip->setActive(false);
    }

    void HideToolTip() {
        _toolTipTimer = {};
        toolTip->setActive(false);
    }

    Task<> _claim, _toolTipTimer;
    std::vector<Motion> _motions;  // the motions of the claim sequence; the last entry ends last
    std::string _lastDiscount;
};
}  // namespace

CONTENT(ChainOfferPopup, BASE(SubOffersPopup), allChainOfferParentGroups, allChainOfferGroups, strings, crumbs, toolTip,
        allOffersGroup, noOffersGroup, touchInputBlocker, discountGroup, allOffersPurchasedParticleGroup, discountPfx,
        discountText, discountPunch, shrinking, sliding, transitionIncrementalDelay)
OPENED_BY(ChainOfferPopup, POPUP_CHAIN_OFFERS, UIShowChainOfferPopupEvent)
OPENED_BY(ChainOfferPopup, POPUP_CHAIN_OFFERS_VERTICAL, UIShowVerticalChainOfferPopupEvent)
