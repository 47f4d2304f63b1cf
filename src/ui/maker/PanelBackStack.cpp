#include "ui/maker/PanelBackStack.h"

#include <algorithm>

#include "engine/base/log.h"
#include "ui/panels/UIPanelService.h"

PanelSet PanelBackStack::PushNavigationState() {
    _navHistory.push_back(_panelService->ActivePanels());
    return _navHistory.back();
}

PanelSet PanelBackStack::PopNavigationState() {
    const PanelSet last = PeekNavigationState();
    if (!_navHistory.empty()) _navHistory.pop_back();
    return last;
}

PanelSet PanelBackStack::PeekNavigationState() const {
    if (!_navHistory.empty()) return _navHistory.back();
    logError("[UIPanelService] No panel sets pushed to navigation");
    return {};
}

PanelSet PanelBackStack::NavigateBack() {
    if (!_navHistory.empty()) _navHistory.pop_back();
    const PanelSet state = PeekNavigationState();
    if (!_navHistory.empty()) ShowPanelSetOnly(state);
    return state;
}

PanelSet PanelBackStack::NavigateBackTo(const PanelSelector& panels) {
    if (_navHistory.empty()) {
        logError("[UIPanelService] No panel found in nav history with {}", panels.ToString());
        return {};
    }
    const auto isChosen = [&](PanelID id) {
        const UIPanel* panel = _panelService->GetPanel(id);
        return std::ranges::count(panels.ids, id) || (panel && panel->HasTag(panels.tags));
    };
    PanelSet state;
    while (!_navHistory.empty()) {
        state = _navHistory.back();
        if (std::ranges::any_of(state, isChosen)) break;
        _navHistory.pop_back();
    }
    ShowPanelSetOnly(state);
    return state;
}

void PanelBackStack::ShowPanelSet(const PanelSet& panels) {
    for (PanelID id : panels) _panelService->Show(id);
}

void PanelBackStack::ShowPanelSetOnly(const PanelSet& panels) {
    for (PanelID id : PanelSet(_panelService->ActivePanels())) {
        if (!panels.Contains(id)) _panelService->Hide(id);
    }
    ShowPanelSet(panels);
}

UIPanel* PanelBackStack::TransitionMultiple(const PanelSet& show, const PanelSet& hide, bool pushNavigationState) {
    UIPanel* first = nullptr;
    for (PanelID id : hide) {
        if (show.Contains(id) || !_panelService->PanelIsActive(id)) continue;
        UIPanel* hidden = _panelService->Hide(id);
        if (!first) first = hidden;
    }
    if (!show.empty()) first = nullptr;
    for (PanelID id : show) {
        UIPanel* shown = _panelService->Show(id);
        if (!first) first = shown;
    }
    if (pushNavigationState) PushNavigationState();
    return first;
}
