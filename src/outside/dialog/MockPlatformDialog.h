#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"

class SceneObject;

struct DialogContent {
    std::string Title;
    std::string Subject;               // optional; shown large, and may have tags
    std::string Text;                  // shown as it stands
    std::vector<std::string> Buttons;  // from the top; the back key presses the last
    std::string Aside;                 // optional; a small button below the others, with the next number
};

// Where a platform would lay a page of its own over the game (sign-in, store, browser, advertisement), its stand-in
// shows this grey dialog. It is plain on purpose, and takes all touches while it is there.
//
//     const int pressed = co_await _dialog->Ask({.Title = "Store", .Text = price, .Buttons = {"Buy", "Cancel"}});
class MockPlatformDialog : public LivingObject {
public:
    // Shows a dialog, and returns the number of the button that was pressed. While another one is open, this one waits.
    // When the task is cancelled, the dialog closes.
    Task<int> Ask(DialogContent content);

    // Returns the open dialog, or null. Its buttons are "Page/Buttons/0" and so on.
    SceneObject* Shown() const { return _shown.get(); }
    void Press(int button) { _pressed = button; }

private:
    void Show(const DialogContent& content);

    Inject<Scope> _scope;
    Ref<SceneObject> _shown;
    int _buttonCount = 0;
    std::optional<int> _pressed;
};
