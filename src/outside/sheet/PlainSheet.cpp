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

// Shows the page. The subject and the text become as high as they need, and the page as high as all its parts together.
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
    const auto write = [&](const char* path, const std::string& text) {
        SceneObject& part = *sheet.child(path);
        part.setActive(!text.empty());
        part.get<Label>()->setText(text);
        setHeight(part, part.get<Label>()->preferredSize(part.rectangle()->sizeDelta().x).y);
    };
    write("Page/Subject", page.Subject);
    write("Page/Text", page.Text);

    SceneObject& buttons = *sheet.child("Page/Buttons");
    const auto addButton = [&](const char* look, int number, const std::string& text) {
        SceneObject& button = spawn(look, *_scope, &buttons);
        button.name = std::to_string(number);
        button.getBelow<Label>()->setText(text);
        on(button.get<Button>()->onClick, [this, number] { Press(number); });
    };
    for (int i = 0; i < _buttonCount; ++i) addButton("outside/SheetButton", i, page.Buttons[size_t(i)]);
    if (!page.Aside.empty()) addButton("outside/SheetAside", _buttonCount, page.Aside);
    for (SceneObject* group : {&buttons, sheet.child("Page")})
        setHeight(*group, group->get<LayoutGroup>()->preferredSize().y);
}
