#pragma once
#include "ads/api/IAdsService.h"
#include "core/types/RewardTypes.h"
#include "engine/base/scope.h"
#include "engine/scene/scene.h"

class CampaignProgress;
class LockNote;
struct LocStruct;

// The one button that plays a video for a reward (widgets/AdButton). It shows whether a video is ready, on its way or
// not needed, and tells its screen when the player has earned the reward.
class AdButtonUI : public Component {
public:
    // An inactive button plays nothing, and calls `whenInactive` instead.
    void ActivateAdButton(Callback<const AdResult&> onRewarded, std::string placement, bool inactive = false,
                          Callback<> whenInactive = {});
    void DeActivateAdButton();
    void SetTexts(const LocStruct& text);  // sets the text of all three looks
    void UI_OnAdButtonPressed();

protected:
    void Awake() override;
    void OnEnable() override { Update(); }
    void Update() override;

    Ref<SceneObject> readyToWatchState, loadingState, adFreeState;
    Ref<LockNote> lockNote;  // says why a video has earned nothing
    // How many minutes an event must still last for a video to be played, because the reward for the video ends with
    // the event; 0 for rewards that outlast the event.
    float minutesOfUse = 2;
    // The chest for the main game that the player gets if the event has ended during the video.
    ChestTypes chestAfterEvent = ChestTypes::Wooden;

private:
    Task<> Play();
    bool IsTooLate(float minutes) const;  // tells whether the event ends within this time
    void PayAtHome();

    Inject<IAdsService> _adsService;
    Inject<CampaignProgress> _campaignProgress;
    Callback<const AdResult&> _onAdPressedAndRewarded;
    Callback<> _inactiveCallBack;
    std::string _adPlacement;
    bool _inactive = false;
};
