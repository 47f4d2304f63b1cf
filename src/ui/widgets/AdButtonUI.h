#pragma once
#include "ads/api/IAdsService.h"
#include "core/types/RewardTypes.h"
#include "engine/base/scope.h"
#include "engine/scene/scene.h"

class LockNote;
class PlayerLevels;
struct LocStruct;

// The one button that plays a video for a reward (widgets/AdButton). It shows whether a video is ready, on its way or
// not needed, and tells its screen when the player has earned the reward.
class AdButtonUI : public Component {
public:
    // An inactive one plays nothing, and calls `whenInactive` instead.
    void ActivateAdButton(Callback<const AdResult&> onRewarded, std::string placement, bool inactive = false,
                          Callback<> whenInactive = {});
    void DeActivateAdButton();
    void SetTexts(const LocStruct& text);  // of all three looks
    void UI_OnAdButtonPressed();

protected:
    void Awake() override;
    void OnEnable() override { Update(); }
    void Update() override;

    Ref<SceneObject> readyToWatchState, loadingState, adFreeState;
    Ref<LockNote> lockNote;  // says why a video has earned nothing
    // No film for the goods of an event that ends so soon; 0 where they outlast it.
    float minutesOfUse = 2;
    ChestTypes chestAfterEvent = ChestTypes::Wooden;  // for the main game, when the film lasted longer than the event

private:
    Task<> Play();
    bool IsTooLate(float minutes) const;  // the event has no more than these left
    void PayAtHome();

    Inject<IAdsService> _adsService;
    Inject<PlayerLevels> _playerLevels;
    Callback<const AdResult&> _onAdPressedAndRewarded;
    Callback<> _inactiveCallBack;
    std::string _adPlacement;
    bool _inactive = false;
};
