#include <algorithm>
#include <iterator>
#include <utility>

#include "engine/base/attempt.h"
#include "engine/base/scoped_flag.h"
#include "ui/NewsScheduler.h"
#include "ui/panels/UIPanelService.h"

bool UIPanelService::AnyPopupIsActive() const {
    return std::ranges::any_of(_loadedPanels,
                               [](UIPanel* panel) { return panel->_visiblePopup || panel->_isClosingPopup; });
}

bool QueuedPopupMessage::MustWait(const UIPanelService& service, const UIPanel& panel) {
    return panel._waitsForOthers && service.AnyPopupIsActive();
}

void QueuedPopupMessage::Enter(UIPanelService& service, UIPanel& panel,
                               std::unique_ptr<const QueuedPopupMessage> message) {
    service._popupQueue.push_back({&panel, {}, std::move(message)});
}

void UIPanelService::QueuedPopup::Drop() const {
    attempt([&] { message ? message->Drop() : request.OnClosed(""); }, popup->PanelId().ToString());
}

void UIPanelService::ShowPopup(UIPanel& popup, const PopupSettings& request) {
    const bool comesAtOnce = request.ClearQueue || !popup._waitsForOthers;
    if (!comesAtOnce && &popup != _receiver && AnyPopupIsActive()) {
        _popupQueue.push_back({&popup, request, {}});
        return;
    }
    std::vector<QueuedPopup> dropped;
    if (comesAtOnce) dropped.swap(_popupQueue);
    _receiver = nullptr;
    popup.ShowRequest(request);
    PassOver(std::move(dropped));
}

void UIPanelService::PassOver(std::vector<QueuedPopup> waiting) {
    for (QueuedPopup& each : waiting) {
        if (!each.popup->_mustBeSeen) {
            each.Drop();
            continue;
        }
        _passedOver.push_back(std::move(each));
        _scope->get<NewsScheduler>().Bring("MissedPopup", callback(&UIPanelService::AskAgain));
    }
}

void UIPanelService::AskAgain() {
    std::ranges::move(std::exchange(_passedOver, {}), std::back_inserter(_popupQueue));
    ShowNextPopup();
}

// Shows the next popup in the queue. Requests for a popup that is still open stay queued. If a message has nothing to
// show any more, the next request follows.
void UIPanelService::ShowNextPopup() {
    const auto first =
        std::ranges::find_if(_popupQueue, [](const QueuedPopup& each) { return !each.popup->_visiblePopup; });
    if (first == _popupQueue.end()) return;
    const QueuedPopup next = std::move(*first);
    _popupQueue.erase(first);
    const ScopedFlag showing(_isShowingNext);
    if (!next.message) return next.popup->ShowRequest(next.request);
    const UIPanel* const before = std::exchange(_receiver, next.popup);
    attempt([&] { next.message->Deliver(); }, next.popup->PanelId().ToString());
    const bool hasShownNothing = _receiver;
    _receiver = before;
    if (hasShownNothing) ShowNextPopup();
}

void UIPanelService::RemovePanelFromPopupQueue(PanelID id) {
    std::vector<QueuedPopup> kept, dropped;
    for (QueuedPopup& each : _popupQueue) (each.popup->PanelId() == id ? dropped : kept).push_back(std::move(each));
    _popupQueue = std::move(kept);
    for (const QueuedPopup& each : dropped) each.Drop();
}
