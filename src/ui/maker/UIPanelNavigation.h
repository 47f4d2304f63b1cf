#pragma once
#include "engine/base/scope.h"
#include "engine/scene/scene.h"
#include "ui/api/PanelID.h"

class PanelHistory;
class UIPanelService;

// What buttons can call to lead the player from panel to panel.
class UIPanelNavigation : public Component {
public:
    void SwitchPanels();
    void TransitionMultiple();
    void NavigateBack();
    void NavigateBackTo(const std::string& panelId);

protected:
    bool _pushNavigationState = true;
    PanelID _panelToSwitchTo;
    PanelSet _panelsToShow, _panelsToHide;

private:
    Inject<UIPanelService> _panelService;
    Inject<PanelHistory> _history;
};
