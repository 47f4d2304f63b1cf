#include <algorithm>

#include "engine/base/log.h"
#include "ui/panels/UIPanelService.h"

PanelSet UIPanelService::PushNavigationState() {
    _navHistory.push_back(_activePanels);
    return _activePanels;
}

PanelSet UIPanelService::PopNavigationState() {
    const PanelSet last = PeekNavigationState();
    if (!_navHistory.empty()) _navHistory.pop_back();
    return last;
}

PanelSet UIPanelService::PeekNavigationState() const {
    if (!_navHistory.empty()) return _navHistory.back();
    logError("[UIPanelService] No panel sets pushed to navigation");
    return {};
}

PanelSet UIPanelService::NavigateBack() {
    if (!_navHistory.empty()) _navHistory.pop_back();
    const PanelSet state = PeekNavigationState();
    if (!_navHistory.empty()) ShowPanelSetOnly(state);
    return state;
}

PanelSet UIPanelService::NavigateBackTo(const PanelChoice& panels) {
    if (_navHistory.empty()) {
        logError("[UIPanelService] No panel found in nav history with {}", panels.ToString());
        return {};
    }
    const auto isChosen = [&](PanelID id) { return panels.Includes(*Find(id).front()); };
    PanelSet state;
    while (!_navHistory.empty()) {
        state = _navHistory.back();
        if (std::ranges::any_of(state, isChosen)) break;
        _navHistory.pop_back();
    }
    ShowPanelSetOnly(state);
    return state;
}

void UIPanelService::ShowPanelSet(const PanelSet& panels) {
    for (PanelID id : panels) Show(id);
}

void UIPanelService::ShowPanelSetOnly(const PanelSet& panels) {
    for (PanelID id : PanelSet(_activePanels)) {
        if (!panels.Contains(id)) Hide(id);
    }
    ShowPanelSet(panels);
}

UIPanel* UIPanelService::TransitionMultiple(const PanelSet& show, const PanelSet& hide, bool pushNavigationState) {
    UIPanel* first = nullptr;
    for (PanelID id : hide) {
        if (show.Contains(id) || !PanelIsActive(id)) continue;
        UIPanel* hidden = Hide(id);
        if (!first) first = hidden;
    }
    if (!show.empty()) first = nullptr;
    for (PanelID id : show) {
        UIPanel* shown = Show(id);
        if (!first) first = shown;
    }
    if (pushNavigationState) PushNavigationState();
    return first;
}
