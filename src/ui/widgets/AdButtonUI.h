#pragma once
#include "ads/api/IAdsService.h"
#include "core/types/RewardTypes.h"
#include "engine/base/scope.h"
#include "engine/scene/scene.h"

class CampaignProgress;
class LockNote;
struct LocStruct;

// The button that plays a rewarded video ad (widgets/AdButton). It shows whether a video is ready, loading or not
// needed, and calls back when the player has earned the reward.
class AdButtonUI : public Component {
public:
    // Sets up the button. If it is `inactive`, pressing it calls `whenInactive` instead of playing a video.
    void ActivateAdButton(Callback<const AdResult&> onRewarded, std::string placement, bool inactive = false,
                          Callback<> whenInactive = {});
    void DeActivateAdButton();
    void SetTexts(const LocStruct& text);  // sets the text of all three states
    void UI_OnAdButtonPressed();

protected:
    void Awake() override;
    void OnEnable() override { Update(); }
    void Update() override;

    Ref<SceneObject> readyToWatchState, loadingState, adFreeState;
    Ref<LockNote> lockNote;  // explains why there is no video or no reward
    // How many minutes must be left in an event for a video to be played, because the reward ends with the event. 0 if
    // the reward outlasts the event.
    float minutesOfUse = 2;
    // If the event ends during the video, the player gets this chest instead of the reward. Its contents go to the main
    // game.
    ChestTypes chestAfterEvent = ChestTypes::Wooden;

private:
    Task<> Play();
    bool IsTooLate(float minutes) const;
    void PayAtHome();

    Inject<IAdsService> _adsService;
    Inject<CampaignProgress> _campaignProgress;
    Callback<const AdResult&> _onAdPressedAndRewarded;
    Callback<> _inactiveCallBack;
    std::string _adPlacement;
    bool _inactive = false;
};
