#include "rewards/ui/cards/CollectibleTile.h"

#include <cmath>

#include "engine/animation/animator.h"
#include "engine/canvas/button.h"
#include "engine/canvas/group.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/CardMessages.h"
#include "rewards/ui/cards/CopiesBar.h"
#include "ui/tweening/TweenAnimator.h"
#include "ui/widgets/AddressableImage.h"

CONTENT(CollectibleTile, AllowAutoRefresh, face, cardBack, cardInfoGroup, copiesBar, rewardCardText, rewardCardGroup,
        cardReveal, cardButton, unlockAnimator, unlockShake)

static constexpr double SecondsBeforeCounting = 0.2, CountingSeconds = 1;

void CollectibleTile::BeginAnew() {
    _reveal.stop();
    cardReveal->object().setActive(false);
    SetFaceUp(true);
    cardButton->setEnabled(false);
    rewardCardGroup->object().setActive(false);
}

void CollectibleTile::AllowTap(bool showInfoIcon) {
    cardInfoGroup->setActive(showInfoIcon);
    cardButton->setEnabled(true);
}

void CollectibleTile::ShowPart(AddressableImage& image, const std::string& address) {
    image.SetSprite(address);
    image.object().setActive(!address.empty());
}

// Hides the face while the back is shown, because the face has badges that stick out and would give the card away.
void CollectibleTile::SetFaceUp(bool isFaceUp) {
    cardBack->setActive(!isFaceUp);
    face->setActive(isFaceUp);
}

int CollectibleTile::GetCurrentAmount() const {
    return _currentFakeAmount >= 0 ? _currentFakeAmount : GetProgress().value_or(Progress()).Amount;
}

void CollectibleTile::ShowProgress() {
    if (const auto progress = GetProgress()) UpdateCardAmountDisplay(GetCurrentAmount(), progress->Cost);
}

void CollectibleTile::UpdateCardAmountDisplay(int current, int max, bool tweenBar, bool force) {
    if (_blockUpgradeBarUpdates && !force) return;
    copiesBar->ShowAmount(current, max, tweenBar);
    UpdateCardUpgradeIcon();
}

void CollectibleTile::UpdateCardUpgradeIcon() {
    if (const auto progress = GetProgress())
        copiesBar->ShowReadiness(progress->HasEnoughCopies, progress->HasEnoughCurrency);
}

void CollectibleTile::SetCardRewardAmount(int amount) {
    rewardCardText->SetTextDirectly(format("x{}", amount));
    ShowRewardAmounts();
}

void CollectibleTile::SetFakeCardRewardAmount(int startingAmount, int tempAmount) {
    _blockUpgradeBarUpdates = false;
    _tempAmountRewarded = tempAmount;
    _currentFakeAmount = startingAmount;
    if (const auto progress = GetProgress()) UpdateCardAmountDisplay(GetCurrentAmount() - tempAmount, progress->Cost);
    rewardCardText->SetTextDirectly(format("x{}", tempAmount));
}

void CollectibleTile::ShowRewardAmounts() { rewardCardGroup->object().setActive(true); }

Task<> CollectibleTile::PlayCardRewardAmount() {
    const std::optional<Progress> progress = GetProgress();
    if (!progress) co_return;
    const int start = GetCurrentAmount() - _tempAmountRewarded, cost = progress->Cost;
    UpdateCardAmountDisplay(start, cost);
    co_await seconds(SecondsBeforeCounting);
    int previous = start;
    const auto countTo = [&](int shown, bool tweenBar) {
        UpdateCardAmountDisplay(shown, cost, tweenBar);
        if (shown != previous) publish(CardUpgradeTicksEvent());
        if (previous < cost && shown >= cost) {
            copiesBar->Celebrate();
            publish(CardUpgradedUIEvent());
        }
        previous = shown;
    };
    for (double counted = 0; counted <= CountingSeconds; counted += Game::current().frameTime()) {
        countTo(int(std::nearbyint(start + _tempAmountRewarded * counted / CountingSeconds)), true);
        co_await nextFrame();
    }
    countTo(GetCurrentAmount(), false);
}

void CollectibleTile::ResetCardGranting() {
    SetFaceUp(true);
    copiesBar->Calm();
    _blockUpgradeBarUpdates = true;
    if (const auto progress = GetProgress())
        UpdateCardAmountDisplay(GetCurrentAmount(), progress->Cost, false, /*force*/ true);
}

void CollectibleTile::TriggerCardReveal(float duration, float delay) {
    rewardCardGroup->object().setActive(false);
    cardReveal->object().setActive(true);
    cardReveal->setAlpha(1);
    _reveal.stop();
    _reveal = tween(*this, {.seconds = duration, .delay = delay}, 1.f, 0.f,
                    [this](float alpha) { cardReveal->setAlpha(alpha); });
    _reveal.then(callback(&CollectibleTile::ShowRewardAmounts));
}

void CollectibleTile::OnClipEvent(Animator&, const ClipEvent& event, float) {
    if (event.name != "AEV_UnlockCardState") return;
    shakeScale(*this, object(), unlockShake);
    AEV_UnlockCardState();
}
