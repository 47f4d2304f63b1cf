#include "outside/sheet/PlainSheet.h"

#include "engine/canvas/back_key.h"
#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/canvas/layout_group.h"
#include "engine/scene/template.h"

Task<int> PlainSheet::Ask(SheetPage page) {
    if (_shown) co_await until([this] { return !_shown; });
    Show(page);
    const struct Closing {
        Ref<SceneObject> sheet;
        ~Closing() {
            if (sheet) sheet->destroy();
        }
    } closing{_shown};
    co_await until([this] { return _pressed.has_value(); });
    co_return *_pressed;
}

// Everything is as high as it has to be, and the page as all together.
void PlainSheet::Show(const SheetPage& page) {
    const auto setHeight = [](SceneObject& part, float height) {
        part.rectangle()->setSizeDelta({part.rectangle()->sizeDelta().x, height});
    };
    SceneObject& sheet = spawn("outside/Sheet", *_scope);
    _shown = &sheet;
    _pressed.reset();
    _buttonCount = int(page.Buttons.size());
    on(sheet.get<BackKeyCatcher>()->onPressed, [this] {
        if (_buttonCount > 0) Press(_buttonCount - 1);
    });
    sheet.child("Page/Title")->get<Label>()->setText(page.Title);
    SceneObject& text = *sheet.child("Page/Text");
    text.get<Label>()->setText(page.Text);
    setHeight(text, text.get<Label>()->preferredSize(text.rectangle()->sizeDelta().x).y);

    SceneObject& buttons = *sheet.child("Page/Buttons");
    for (int i = 0; i < _buttonCount; ++i) {
        SceneObject& button = spawn("outside/SheetButton", *_scope, &buttons);
        button.name = std::to_string(i);
        button.getBelow<Label>()->setText(page.Buttons[size_t(i)]);
        on(button.get<Button>()->onClick, [this, i] { Press(i); });
    }
    for (SceneObject* group : {&buttons, sheet.child("Page")})
        setHeight(*group, group->get<LayoutGroup>()->preferredSize().y);
}
