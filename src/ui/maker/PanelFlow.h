#pragma once
#include <string>

#include "engine/base/task.h"
#include "ui/panels/PanelSelector.h"
#include "ui/panels/PopupSettings.h"

class PanelBackStack;
class UIPanel;

// ThenShow and ThenShowOnly show the `next` panels as soon as `panel` is hidden, and enter the new state in the
// history, if one is given. HideWhen hides the panel when the task is done.
void ThenShow(UIPanel& panel, PanelSelector next, PanelBackStack* history = nullptr);
void ThenShowOnly(UIPanel& panel, PanelSelector next, PanelBackStack* history = nullptr);
void HideWhen(UIPanel& panel, Task<> task);
Task<> WaitClosed(UIPanel& panel);

// Shows a popup, and waits for the player's answer:
//     if (co_await ShowPopupAsync(popup) == UIPanel::PopupResult_Confirm) …
// The result is empty when the request is dropped before it was answered.
Task<std::string> ShowPopupAsync(UIPanel& popup, PopupSettings request = {}, CancelToken cancelled = {});

// A locked panel stays as it is, whoever shows or hides it. Once it is unlocked, it does what was asked for last.
class PanelVisibilityLock {
public:
    static bool IsLocked(const UIPanel& panel);
    static void SetLocked(UIPanel& panel, bool locked);
};
