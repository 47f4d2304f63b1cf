#include "ui/maker/UIPanelNavigation.h"

#include "ui/panels/UIPanelService.h"

CONTENT(UIPanelNavigation, "pushNavigationState", _pushNavigationState, "panelToSwitchTo", _panelToSwitchTo,
        "panelsToShow", _panelsToShow, "panelsToHide", _panelsToHide, ACTION(SwitchPanels), ACTION(TransitionMultiple),
        ACTION(NavigateBack), ACTION(NavigateBackTo))

void UIPanelNavigation::SwitchPanels() { _panelService->ShowOnly(_panelToSwitchTo, _pushNavigationState); }

void UIPanelNavigation::TransitionMultiple() {
    _panelService->TransitionMultiple(_panelsToShow, _panelsToHide, _pushNavigationState);
}

void UIPanelNavigation::NavigateBack() { _panelService->NavigateBack(); }

void UIPanelNavigation::NavigateBackTo(const std::string& panelId) { _panelService->NavigateBackTo(PanelID(panelId)); }
