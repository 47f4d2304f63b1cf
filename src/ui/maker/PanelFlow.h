#pragma once
#include <string>

#include "engine/base/task.h"
#include "ui/panels/PanelChoice.h"
#include "ui/panels/PopupSettings.h"

class PanelHistory;
class UIPanel;

// What comes after a panel: others are shown as soon as it is hidden, and it is hidden when a task is done. With a
// history, the new state enters it.
void ThenShow(UIPanel& panel, PanelChoice next, PanelHistory* history = nullptr);
void ThenShowOnly(UIPanel& panel, PanelChoice next, PanelHistory* history = nullptr);
void HideWhen(UIPanel& panel, Task<> task);
Task<> WaitClosed(UIPanel& panel);

// Waits for what the player says:
//     if (co_await ShowPopupAsync(popup) == UIPanel::PopupResult_Confirm) …
// The result is empty when the request is dropped before it was answered.
Task<std::string> ShowPopupAsync(UIPanel& popup, PopupSettings request = {}, CancelToken cancelled = {});

// While it is locked it stays as it is, whoever shows or hides it; then it does what was asked for last.
class PanelLock {
public:
    static bool IsLocked(const UIPanel& panel);
    static void SetLocked(UIPanel& panel, bool locked);
};
