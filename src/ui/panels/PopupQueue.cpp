#include <algorithm>
#include <utility>

#include "engine/base/attempt.h"
#include "ui/panels/UIPanelService.h"

bool UIPanelService::AnyPopupIsActive() const {
    return std::ranges::any_of(_loadedPanels,
                               [](UIPanel* panel) { return panel->_visiblePopup || panel->_isClosingPopup; });
}

void UIPanelService::ShowPopup(UIPanel& popup, const PopupSettings& request) {
    std::vector<QueuedPopup> dropped;
    if (request.ClearQueue) dropped.swap(_popupQueue);
    _popupQueue.push_back({&popup, request});
    if (request.ClearQueue || !AnyPopupIsActive()) ShowNextPopup();
    for (const QueuedPopup& each : dropped)
        attempt([&] { each.request.OnClosed(""); }, each.popup->PanelId().ToString());
}

// Called whenever a popup is closed.
void UIPanelService::ShowNextPopup() {
    if (_popupQueue.empty()) return;
    const QueuedPopup next = _popupQueue.front();
    _popupQueue.erase(_popupQueue.begin());
    next.popup->ShowRequest(next.request);
}

void UIPanelService::RemovePanelFromPopupQueue(PanelID id) {
    const auto isIt = [id](const QueuedPopup& each) { return each.popup->PanelId() == id; };
    std::vector<QueuedPopup> dropped;
    std::ranges::copy_if(_popupQueue, std::back_inserter(dropped), isIt);
    std::erase_if(_popupQueue, isIt);
    for (const QueuedPopup& each : dropped)
        attempt([&] { each.request.OnClosed(""); }, each.popup->PanelId().ToString());
}
