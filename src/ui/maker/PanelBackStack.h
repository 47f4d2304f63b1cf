#pragma once
#include "engine/base/scope.h"
#include "ui/panels/PanelSelector.h"

class UIPanel;
class UIPanelService;

// Remembers which panels were shown together, so that the player can go back. NavigateBack takes the last entry for the
// present state.
class PanelBackStack : public LivingObject, public Startable {
public:
    void Start() override { PushNavigationState(); }

    PanelSet PushNavigationState();
    PanelSet PopNavigationState();
    PanelSet PeekNavigationState() const;
    void ClearNavHistory() { _navHistory.clear(); }

    PanelSet NavigateBack();
    PanelSet NavigateBackTo(const PanelSelector& panels);  // goes back to the last state with one of these panels
    void ShowPanelSet(const PanelSet& panels);
    void ShowPanelSetOnly(const PanelSet& panels);
    UIPanel* TransitionMultiple(const PanelSet& show, const PanelSet& hide = {}, bool pushNavigationState = false);

private:
    Inject<UIPanelService> _panelService;
    std::vector<PanelSet> _navHistory;
};
