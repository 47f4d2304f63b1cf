#include <algorithm>
#include <utility>

#include "engine/base/attempt.h"
#include "ui/panels/UIPanelService.h"

bool UIPanelService::AnyPopupIsActive() const {
    return std::ranges::any_of(_loadedPanels,
                               [](UIPanel* panel) { return panel->_visiblePopup || panel->_isClosingPopup; });
}

bool WaitingMessage::MustWait(const UIPanelService& service, const UIPanel& panel) {
    return panel._waitsForOthers && service.AnyPopupIsActive();
}

void WaitingMessage::Enter(UIPanelService& service, UIPanel& panel, std::unique_ptr<const WaitingMessage> message) {
    service._popupQueue.push_back({&panel, {}, std::move(message)});
}

void UIPanelService::QueuedPopup::Drop() const {
    attempt([&] { message ? message->Drop() : request.OnClosed(""); }, popup->PanelId().ToString());
}

void UIPanelService::ShowPopup(UIPanel& popup, const PopupSettings& request) {
    std::vector<QueuedPopup> dropped;
    if (request.ClearQueue) dropped.swap(_popupQueue);
    const bool isItsTurn = &popup == _receiver || request.ClearQueue;
    _popupQueue.insert(isItsTurn ? _popupQueue.begin() : _popupQueue.end(), QueuedPopup{&popup, request, {}});
    if (isItsTurn || !AnyPopupIsActive()) ShowNextPopup();
    for (const QueuedPopup& each : dropped) each.Drop();
}

// Called whenever a popup is closed. A message may find that there is nothing to show any more.
void UIPanelService::ShowNextPopup() {
    if (_popupQueue.empty()) return;
    const QueuedPopup next = std::move(_popupQueue.front());
    _popupQueue.erase(_popupQueue.begin());
    if (!next.message) return next.popup->ShowRequest(next.request);
    const UIPanel* const before = std::exchange(_receiver, next.popup);
    attempt([&] { next.message->Deliver(); }, next.popup->PanelId().ToString());
    _receiver = before;
    if (!AnyPopupIsActive()) ShowNextPopup();
}

void UIPanelService::RemovePanelFromPopupQueue(PanelID id) {
    std::vector<QueuedPopup> kept, dropped;
    for (QueuedPopup& each : _popupQueue) (each.popup->PanelId() == id ? dropped : kept).push_back(std::move(each));
    _popupQueue = std::move(kept);
    for (const QueuedPopup& each : dropped) each.Drop();
}
