#pragma once
#include <optional>

#include "core/application/InjectFromLevel.h"
#include "engine/scene/scene.h"

class ActiveCampaign;
class AddressableImage;
class ConfigService;
class HUDButtonLTE;
class ILTEService;
class IPlayerDataService;
class ITimeService;
class NotificationIcon;
class UILocLabelTextMesh;
struct LocStruct;

// Shows the time-limited event on its tab: its image, its remaining time, and whether a reward can be claimed or a
// reminder is due.
class EventTab : public Component {
public:
    void UpdateLTEState();
    void UpdateLTETimer();

protected:
    void Awake() override;

    Ref<HUDButtonLTE> lteHudButton;
    std::vector<Ref<AddressableImage>> lteButtonImages;
    std::vector<Ref<UILocLabelTextMesh>> lteButtonTexts;  // captions of the closed tab
    Ref<UILocLabelTextMesh> openText;
    Ref<SceneObject> lteButtonShinyState, lteClaimButton;
    Ref<NotificationIcon> lteNotificationIcon;
    Ref<UILocLabelTextMesh> lteEventEndedTimerText;  // the countdown in the event's levels

private:
    void CheckLTEType();
    void SetLTEIcons();
    LocStruct Caption(const std::string& time) const;
    bool IsReminderDue() const;

    std::optional<std::string> _shownTime;
    InjectFromLevel<ILTEService> _lteService;
    Inject<ConfigService> _configService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<ITimeService> _timeService;
};
