#pragma once
#include <string>

#include "engine/base/task.h"
#include "ui/panels/PanelSelector.h"
#include "ui/panels/PopupSettings.h"

class PanelBackStack;
class UIPanel;

// ThenShow and ThenShowOnly show the `next` panels as soon as `panel` is hidden, and push the new state onto the
// history, if one is given. HideWhen hides the panel when the task has finished.
void ThenShow(UIPanel& panel, PanelSelector next, PanelBackStack* history = nullptr);
void ThenShowOnly(UIPanel& panel, PanelSelector next, PanelBackStack* history = nullptr);
void HideWhen(UIPanel& panel, Task<> task);
Task<> WaitClosed(UIPanel& panel);

// Shows a popup and waits for its result:
//     if (co_await ShowPopupAsync(popup) == UIPanel::PopupResult_Confirm) …
// The result is empty if the request is cancelled, or dropped before the player has answered.
Task<std::string> ShowPopupAsync(UIPanel& popup, PopupSettings request = {}, CancelToken cancelled = {});

// Locks a panel's visibility. Showing or hiding a locked panel has no effect until it is unlocked; then the most recent
// request is carried out.
class PanelVisibilityLock {
public:
    static bool IsLocked(const UIPanel& panel);
    static void SetLocked(UIPanel& panel, bool locked);
};
