#include "ui/widgets/AdButtonUI.h"

#include "core/save/CampaignProgress.h"
#include "core/save/SaveMessages.h"
#include "engine/base/message.h"
#include "engine/canvas/button.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/haptics/HapticsService.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/RewardData.h"
#include "ui/widgets/LockNote.h"
#include "ui/widgets/buttons/PaidButton.h"

CONTENT(AdButtonUI, readyToWatchState, loadingState, adFreeState, lockNote, minutesOfUse, chestAfterEvent,
        ACTION(UI_OnAdButtonPressed))

void AdButtonUI::Awake() {
    for (const Ref<SceneObject>& state : {readyToWatchState, loadingState, adFreeState})
        PaidButton::On(*state->get<Button>());
}

void AdButtonUI::ActivateAdButton(Callback<const AdResult&> onRewarded, std::string placement, bool inactive,
                                  Callback<> whenInactive) {
    _onAdPressedAndRewarded = onRewarded;
    _adPlacement = std::move(placement);
    _inactive = inactive;
    _inactiveCallBack = whenInactive;
}

void AdButtonUI::DeActivateAdButton() {
    _onAdPressedAndRewarded = {};
    _adPlacement.clear();
}

void AdButtonUI::SetTexts(const LocStruct& text) {
    for (const Ref<SceneObject>& state : {readyToWatchState, loadingState, adFreeState}) {
        if (auto* label = state->getBelow<UILocLabelTextMesh>()) label->Set(text);
    }
}

// Returns whether the event ends too soon for a video. This is never the case for players who have removed ads, because
// they get the reward immediately.
bool AdButtonUI::IsTooLate(float minutes) const {
    return minutesOfUse > 0 && !_adsService->CheckHasRemovedAds() &&
           _campaignProgress->IsEventOver(TimeSpan::FromMinutes(minutes));
}

void AdButtonUI::UI_OnAdButtonPressed() {
    if (_inactive) return _inactiveCallBack();
    if (IsTooLate(minutesOfUse)) return lockNote->Tell(object(), LocID("Ad_TooLate"));
    run(Play());
}

Task<> AdButtonUI::Play() {
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Success);
    const AdResult result = co_await _adsService->PlayAd(_adPlacement);
    if (result.rewarded && IsTooLate(0))
        PayAtHome();
    else if (result.rewarded)
        _onAdPressedAndRewarded(result);
    else if (result.infoProvider)
        lockNote->Tell(object(), LocID("Ad_ClosedEarly"));
    else
        lockNote->Tell(object(), 0);
    publish(SaveGameEvent{.ForceSave = true, .Source = "UI_OnAdButtonPressed"});
}

// Grants a chest for the main game instead of the reward, because the event ended during the video.
void AdButtonUI::PayAtHome() {
    lockNote->Tell(object(), LocID("Event_Over"));
    publish(GrantChestEvent{RewardChest(chestAfterEvent).ToOpen(/*forceMainGame*/ true)});
}

void AdButtonUI::Update() {
    const bool adFree = _adsService->CheckHasRemovedAds(), loaded = _adsService->HasAdLoaded();
    readyToWatchState->setActive(loaded && !adFree);
    loadingState->setActive(!loaded && !adFree);
    adFreeState->setActive(adFree);
}
