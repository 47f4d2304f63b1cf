#include "outside/dialog/MockPlatformDialog.h"

#include "engine/canvas/back_key.h"
#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/canvas/layout_group.h"
#include "engine/scene/prefab.h"

Task<int> MockPlatformDialog::Ask(DialogContent content) {
    if (_shown) co_await until([this] { return !_shown; });
    Show(content);
    const struct Closing {
        Ref<SceneObject> dialog;
        ~Closing() {
            if (dialog) dialog->destroy();
        }
    } closing{_shown};
    co_await until([this] { return _pressed.has_value(); });
    co_return *_pressed;
}

// Spawns the dialog, and adjusts the heights of its parts to their content.
void MockPlatformDialog::Show(const DialogContent& content) {
    const auto setHeight = [](SceneObject& part, float height) {
        part.rectangle()->setSizeDelta({part.rectangle()->sizeDelta().x, height});
    };
    SceneObject& dialog = spawn("outside/Dialog", *_scope);
    _shown = &dialog;
    _pressed.reset();
    _buttonCount = int(content.Buttons.size());
    on(dialog.get<BackKeyCatcher>()->onPressed, [this] {
        if (_buttonCount > 0) Press(_buttonCount - 1);
    });
    dialog.child("Page/Title")->get<Label>()->setText(content.Title);
    const auto write = [&](const char* path, const std::string& text) {
        SceneObject& part = *dialog.child(path);
        part.setActive(!text.empty());
        part.get<Label>()->setText(text);
        setHeight(part, part.get<Label>()->preferredSize(part.rectangle()->sizeDelta().x).y);
    };
    write("Page/Subject", content.Subject);
    write("Page/Text", content.Text);

    SceneObject& buttons = *dialog.child("Page/Buttons");
    const auto addButton = [&](const char* look, int number, const std::string& text) {
        SceneObject& button = spawn(look, *_scope, &buttons);
        button.name = std::to_string(number);
        button.getBelow<Label>()->setText(text);
        on(button.get<Button>()->onClick, [this, number] { Press(number); });
    };
    for (int i = 0; i < _buttonCount; ++i) addButton("outside/DialogButton", i, content.Buttons[size_t(i)]);
    if (!content.Aside.empty()) addButton("outside/DialogAside", _buttonCount, content.Aside);
    for (SceneObject* group : {&buttons, dialog.child("Page")})
        setHeight(*group, group->get<LayoutGroup>()->preferredSize().y);
}
