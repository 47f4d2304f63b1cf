#pragma once
#include "engine/base/scope.h"
#include "ui/panels/PanelSelector.h"

class UIPanel;
class UIPanelService;

// The navigation history: which panels were shown together. NavigateBack assumes that the top entry is the current
// state.
class PanelBackStack : public LivingObject, public Startable {
public:
    void Start() override { PushNavigationState(); }

    PanelSet PushNavigationState();
    PanelSet PopNavigationState();
    PanelSet PeekNavigationState() const;
    void ClearNavHistory() { _navHistory.clear(); }

    PanelSet NavigateBack();
    // Goes back to the most recent state with one of these panels, or to the oldest state if there is none.
    PanelSet NavigateBackTo(const PanelSelector& panels);
    void ShowPanelSet(const PanelSet& panels);
    void ShowPanelSetOnly(const PanelSet& panels);
    UIPanel* TransitionMultiple(const PanelSet& show, const PanelSet& hide = {}, bool pushNavigationState = false);

private:
    Inject<UIPanelService> _panelService;
    std::vector<PanelSet> _navHistory;
};
