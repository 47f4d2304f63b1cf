#include "ui/api/PanelID.h"
#include "ui/maker/PanelBackStack.h"
#include "ui/panels/UIPanelService.h"

namespace {
// Navigates between panels. Buttons can call its functions.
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
    Inject<PanelBackStack> _history;
};
}  // namespace

CONTENT(UIPanelNavigation, "pushNavigationState", _pushNavigationState, "panelToSwitchTo", _panelToSwitchTo,
        "panelsToShow", _panelsToShow, "panelsToHide", _panelsToHide, ACTION(SwitchPanels), ACTION(TransitionMultiple),
        ACTION(NavigateBack), ACTION(NavigateBackTo))

void UIPanelNavigation::SwitchPanels() {
    _panelService->ShowOnly(_panelToSwitchTo);
    if (_pushNavigationState) _history->PushNavigationState();
}

void UIPanelNavigation::TransitionMultiple() {
    _history->TransitionMultiple(_panelsToShow, _panelsToHide, _pushNavigationState);
}

void UIPanelNavigation::NavigateBack() { _history->NavigateBack(); }

void UIPanelNavigation::NavigateBackTo(const std::string& panelId) { _history->NavigateBackTo(PanelID(panelId)); }
