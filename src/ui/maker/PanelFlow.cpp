#include "ui/maker/PanelFlow.h"

#include <optional>
#include <utility>

#include "ui/maker/PanelBackStack.h"
#include "ui/panels/UIPanelService.h"

namespace {
// Attached to a panel. Shows the next panels when that panel is hidden.
class PanelSequel : public Component {
public:
    struct Next {
        PanelSelector panels;
        bool only;
        Ref<PanelBackStack> history;
    };
    static void Add(UIPanel& panel, Next next) {
        auto* sequel = panel.object().get<PanelSequel>();
        if (!sequel) {
            sequel = &panel.object().add<PanelSequel>();
            sequel->on(panel.OnPanelHidden, [sequel] { sequel->ShowNext(); });
        }
        sequel->_next.push_back(std::move(next));
    }

private:
    void ShowNext() {
        for (const Next& next : std::exchange(_next, {})) {
            if (next.only)
                _panelService->ShowOnly(next.panels);
            else
                _panelService->Show(next.panels);
            if (next.history) next.history->PushNavigationState();
        }
    }

    Inject<UIPanelService> _panelService;
    std::vector<Next> _next;
};

Task<> HideAfter(UIPanel& panel, Task<> task) {
    co_await task;
    panel.UI_ClosePopup_Cancel();
}
}  // namespace

void ThenShow(UIPanel& panel, PanelSelector next, PanelBackStack* history) {
    PanelSequel::Add(panel, {std::move(next), false, history});
}

void ThenShowOnly(UIPanel& panel, PanelSelector next, PanelBackStack* history) {
    PanelSequel::Add(panel, {std::move(next), true, history});
}

void HideWhen(UIPanel& panel, Task<> task) { run(HideAfter(panel, std::move(task))); }

Task<> WaitClosed(UIPanel& panel) {
    if (!panel.IsPanelClosed()) co_await until([&panel] { return panel.IsPanelClosed(); });
}

Task<std::string> ShowPopupAsync(UIPanel& popup, PopupSettings request, CancelToken cancelled) {
    struct Answer : LivingObject {
        std::optional<std::string> result;
        void Take(const std::string& text) { result = text; }
        using LivingObject::callback;
        ~Answer() override { end(); }
    } answer;
    request.OnClosed = answer.callback(&Answer::Take);
    popup.ShowPopup(request);
    co_await until([&] { return answer.result || cancelled.cancelled(); });
    co_return answer.result.value_or("");
}

bool PanelVisibilityLock::IsLocked(const UIPanel& panel) { return panel._isLocked; }

void PanelVisibilityLock::SetLocked(UIPanel& panel, bool locked) {
    if (std::exchange(panel._isLocked, locked) == locked || locked || panel._isActive == panel.IsShown()) return;
    if (panel._isActive)
        panel.Open();
    else
        panel.Close(std::exchange(panel._lockedResult, ""));
}
