#include "tutorial/conditions/CalmConditions.h"

#include <algorithm>

#include "engine/canvas/back_key.h"
#include "presentation/camera/CameraController.h"
#include "tutorial/FTUEService.h"
#include "ui/TollmarkUIPanelService.h"

CONTENT(FTUECondition_HUDPanelIsActive, _expectedHudStatePanel)
CONTENT(FTUECondition_PlayerIsNotNavigatingUI, _allowedPanelIds)
CONTENT(FTUECondition_PlayerIdleForXSeconds, _secondsUntilTriggered)

bool FTUECondition_HUDPanelIsActive::HaveConditionsBeenMet() {
    const bool isOnTheWay = _camera && _camera->IsMoving();
    return !isOnTheWay && _panelService->GetHudActivePanel() == _expectedHudStatePanel;
}

bool FTUECondition_PlayerIsNotNavigatingUI::HaveConditionsBeenMet() {
    return _panelService->NotShowingPanels(_allowedPanelIds, &_obstructivePanelIDs) && !BackKeyCatcher::anyRuns();
}

std::string FTUECondition_PlayerIsNotNavigatingUI::Failure() {
    std::string panels;
    for (PanelID id : _obstructivePanelIDs) panels += (panels.empty() ? "" : ", ") + id.ToString();
    return "Failed: Player is navigating UI " + panels;
}

double FTUECondition_PlayerIdleForXSeconds::IdleSeconds() const {
    return IsArmed() ? Game::current().time() - std::max(_armedAt, _ftueService->LastTouchTime()) : 0;
}

std::string FTUECondition_PlayerIdleForXSeconds::Failure() {
    return format("Failed: Player needs to be idle for {:g} second(s). Current idle time: {:.2f} second(s).",
                  _secondsUntilTriggered, IdleSeconds());
}
