#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"

class SceneObject;

struct DialogContent {
    std::string Title;
    std::string Subject;               // optional; large text, which may contain formatting tags
    std::string Text;                  // plain text; tags are not interpreted
    std::vector<std::string> Buttons;  // from top to bottom; the back key presses the last one
    std::string Aside;                 // optional; a small button below the others; its index is Buttons.size()
};

// A plain grey dialog that stands in for the platform's own pages, such as its sign-in, store and browser. Captures all
// touches while it is open.
//
//     const int pressed = co_await _dialog->Ask({.Title = "Store", .Text = price, .Buttons = {"Buy", "Cancel"}});
class MockPlatformDialog : public LivingObject {
public:
    // Shows a dialog, and returns the index of the pressed button. If another dialog is open, waits until it closes.
    // Cancelling the task closes the dialog.
    Task<int> Ask(DialogContent content);

    // Returns the open dialog, or null. The path of its first button is "Page/Buttons/0".
    SceneObject* Shown() const { return _shown.get(); }
    void Press(int button) { _pressed = button; }

private:
    void Show(const DialogContent& content);

    Inject<Scope> _scope;
    Ref<SceneObject> _shown;
    int _buttonCount = 0;
    std::optional<int> _pressed;
};
