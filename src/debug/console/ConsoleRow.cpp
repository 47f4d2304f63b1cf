#include "debug/console/ConsoleRow.h"

#include <algorithm>
#include <utility>

#include "engine/canvas/label.h"
#include "engine/canvas/text_field.h"
#include "engine/canvas/toggle.h"

CONTENT(ConsoleRow, _name, _value, _field, _toggle, ACTION(UI_Press), ACTION(UI_Step))

std::string WithWideTabs(std::string_view text) {
    std::string wide;
    for (const char letter : text) letter == '\t' ? wide.append(4, ' ') : wide += letter;
    return wide;
}

template <class Use>
void ConsoleRow::Using(Use use) {
    OnUsing();
    use();
    OnUsed();
}

void ConsoleRow::Awake() {
    if (_field) on(_field->onChanged, [this] { _isTyped = true; });
    if (!_toggle) return;
    on(_toggle->onChanged, [this](bool isOn) {
        _shown.reset();  // refresh the toggle afterwards, because the option may reject the change
        Using([&] { _registry->Write(_address, DebugText(isOn)); });
    });
}

void ConsoleRow::Show(const DebugOption& option) {
    _address = {option.Category, option.Name};
    object().name = option.Name;
    _name->setText(option.Name);
    Refresh();
}

void ConsoleRow::Refresh() {
    if (_field ? _field->hasFocus() || _isTyped : !_value && !_toggle) return;
    std::string text = _registry->Read(_address);
    if (text == _shown) return;
    if (_field) _field->setSilently(text);
    if (_toggle) _toggle->setSilently(text == DebugText(true));
    if (_value) {
        constexpr float lowest = 96;
        _value->setText(WithWideTabs(text));
        Rectangle &row = *object().rectangle(), &place = _value->rectangle();
        row.setHeight(std::max(lowest, _value->preferredSize(place.size().x).y + row.size().y - place.size().y));
    }
    _shown = std::move(text);
}

void ConsoleRow::Update() {
    if (_isTyped && !_field->hasFocus()) FinishTyping();
}

void ConsoleRow::FinishTyping() {
    if (!std::exchange(_isTyped, false) || !_field) return;
    _field->setFocus(false);
    _shown.reset();
    _registry->Write(_address, _field->text());
    OnUsed();
}

void ConsoleRow::UI_Press() {
    Using([this] { _registry->Press(_address); });
}

void ConsoleRow::UI_Step(int direction) {
    Using([&] { _registry->Step(_address, direction); });
}
