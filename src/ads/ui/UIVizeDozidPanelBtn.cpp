#include <algorithm>

#include "ads/api/VizeDozidMessages.h"
#include "ads/ui/TimeLeftCaption.h"
#include "ads/vizedozid/VizeDozidService.h"
#include "ads/vizedozid/VizeDozidSettings.h"
#include "core/application/InjectFromLevel.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "core/unlocks/SystemsUpdatedEvent.h"
#include "engine/scene/prefab.h"
#include "hud/api/IHudWidget.h"
#include "level/api/LevelMessages.h"
#include "presentation/input/InputService.h"
#include "ui/widgets/NotificationIcon.h"
#include "ui/widgets/buttons/SideButton.h"

namespace {
// The side button of the king (Vize Dozid). It shows him asleep, or awake with the remaining time of his visit. A badge
// marks a free visit.
class UIVizeDozidPanelBtn : public Component, public IHudWidget {
public:
    UIVizeDozidPanelBtn();
    void UI_ButtonClicked();
    void UpdateTimer() override;

protected:
    void OnEnable() override { Refresh(); }
    void Update() override;

    Ref<SideButton> _button;
    Ref<SceneObject> activePFX;
    std::string _asleepIcon, _awakeIcon;

private:
    void Refresh();
    bool HasSomethingToShow() const;

    InjectFromLevel<VizeDozidService> _vizeDozid;
    InjectFromLevel<SystemUnlockingService> _unlocks;
    TimeLeftCaption _timeLeft;
};
}  // namespace

CONTENT(UIVizeDozidPanelBtn, _button, activePFX, _asleepIcon, _awakeIcon, ACTION(UI_ButtonClicked))

UIVizeDozidPanelBtn::UIVizeDozidPanelBtn() {
    on([this](const LevelLoadedEvent&) { Refresh(); });
    on([this](const SystemsUpdatedEvent&) { Refresh(); });
    on([this](const OnVizeDozidUpdatedEvent&) { Refresh(); });
}

// During events, the king is unlocked from the start. But the button only offers visits once he is unlocked in the main
// campaign, where the player's first visit is free.
bool UIVizeDozidPanelBtn::HasSomethingToShow() const {
    if (!_vizeDozid->SaveData() || _vizeDozid->Settings().VizeDozidIAPs.empty()) return false;
    if (_vizeDozid->VizeDozidActive()) return true;
    return _unlocks->CheckIsUnlockedAtHome(SystemUnlockingTypes::VizeDozid) && _vizeDozid->HasWork() &&
           !_vizeDozid->IsLockedOff(0);
}

void UIVizeDozidPanelBtn::Refresh() {
    if (!_vizeDozid || !_unlocks) return;
    const bool isAwake = _vizeDozid->VizeDozidActive();
    activePFX->setActive(isAwake);
    _button->SetIcon(isAwake ? _awakeIcon : _asleepIcon);
    _timeLeft.Forget();
    if (!isAwake) _button->SetCaption(LocStruct(LocID("King_AwayShort_jrdoabb")));
    if (_vizeDozid->HasFreeVisit())
        _button->Badge().ShowNotificationBadgeAsCTA();
    else
        _button->Badge().Hide();
    object().setActive(HasSomethingToShow());
}

void UIVizeDozidPanelBtn::Update() {
    if (activePFX->active() && _vizeDozid && _vizeDozid->VizeDozidActive())
        _timeLeft.Show(*_button, int64_t(std::max(_vizeDozid->GetRemainingTime(), 0.0)));
}

// Hides the button when the event ends too soon for even the shortest visit, or when nothing is left to dig.
void UIVizeDozidPanelBtn::UpdateTimer() {
    if (_vizeDozid && object().active() && !HasSomethingToShow()) Refresh();
}

void UIVizeDozidPanelBtn::UI_ButtonClicked() {
    if (InputService::CanTap()) publish(UIShowVizeDozidPopupEvent());
}
