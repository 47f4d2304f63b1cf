#include "engine/canvas/text_field.h"

#include <algorithm>
#include <utility>

#include "engine/base/game.h"
#include "engine/base/utf8.h"
#include "engine/data/content.h"
#include "engine/draw/painter.h"
#include "engine/input/pointer.h"

static int countCharacters(std::string_view text) {
    int count = 0;
    for (; !text.empty(); ++count) takeCharacter(text);
    return count;
}

// Returns the index of the byte where a character begins.
static size_t byteOf(std::string_view text, int character) {
    std::string_view rest = text;
    while (character-- > 0 && !rest.empty()) takeCharacter(rest);
    return text.size() - rest.size();
}

// Returns the text without ASCII control characters, such as line breaks, and with invalid UTF-8 replaced.
static std::string cleaned(std::string_view text) {
    std::string result;
    while (!text.empty()) {
        const char32_t character = takeCharacter(text);
        if (character >= ' ' && character != 0x7F) appendCharacter(result, character);
    }
    return result;
}

// Draws the blinking caret, and marks the selected text.
class TextField::Caret : public Graphic {
public:
    Caret() { _takesPresses = false; }
    void place(float from, float to, float height) {
        const Rect area = rectangle().rect();
        _line = {area.x + to - width / 2, area.center().y - height / 2, width, height};
        _selection = {area.x + std::min(from, to), _line.y, std::abs(to - from), height};
        _shownAt = Game::current().realTime();
        changed();
    }

private:
    static constexpr float width = 4;
    static constexpr double blink = 0.5;

    bool isSeen() const { return long((Game::current().realTime() - _shownAt) / blink) % 2 == 0; }
    void Update() override {
        if (_wasSeen != isSeen()) changed();
    }
    void paint(Painter& painter) override {
        _wasSeen = isSeen();
        const Color color = rectangle().object().get<Label>()->color();
        if (_selection.width > 0) painter.fill(_selection, color.withAlpha(0.25f));
        if (_wasSeen) painter.fill(_line, color);
    }

    Rect _line, _selection;
    double _shownAt = 0;
    bool _wasSeen = false;
};

void TextField::Awake() {
    Control::Awake();
    if (_label) {
        TextStyle style = _label->style();
        style.hasTags = style.wraps = false;
        style.horizontal = HorizontalAlign::Left;
        _label->setStyle(style);
        _rest = _label->object().localPosition();
        _caret = &_label->object().add<Caret>();
        _caret->setEnabled(false);
    }
    setSilently(std::string(_text));
}

void TextField::OnDisable() {
    setFocus(false);
    Control::OnDisable();
}

void TextField::setSilently(std::string_view text) {
    _text = cleaned(text);
    if (_limit > 0) _text.resize(byteOf(_text, _limit));
    moveTo(countCharacters(_text), false);
}

void TextField::set(std::string_view text) {
    const std::string before = _text;
    setSilently(text);
    if (_text != before) tellChanged();
}

void TextField::tellChanged() {
    const Ref<TextField> alive = this;
    _onChanged();
    if (alive) onChanged(_text);
}

void TextField::setFocus(bool hasFocus) {
    if (hasFocus == _hasFocus) return;
    _hasFocus = hasFocus;
    moveTo(_place, false);
}

void TextField::moveTo(int place, bool selects) {
    _place = clamp(place, 0, countCharacters(_text));
    if (!selects) _otherEnd = _place;
    show();
}

void TextField::show() {
    if (_hint) _hint->setActive(_text.empty() && !_hasFocus);
    if (!_label) return;
    // Only the part of a long text near the caret is laid out. Its spaces become non-breaking ones, because ordinary
    // spaces have no width at the end of a line.
    constexpr int reach = 200;
    _firstShown = std::max(_place - reach, 0);
    const size_t from = byteOf(_text, _firstShown), to = byteOf(_text, _place + reach);
    std::string shown;
    for (char letter : _text.substr(from, to - from)) shown += letter == ' ' ? "\u00A0" : std::string(1, letter);
    _label->setText(shown);
    // A long text scrolls so that the caret stays visible.
    const Rectangle& element = _label->rectangle();
    const float beyond = std::max(offsetOf(_place) - element.size().x, 0.f);
    element.object().setLocalPosition(_rest - Vec3{beyond, 0, 0});
    _caret->setEnabled(_hasFocus);
    _caret->place(offsetOf(_otherEnd), offsetOf(_place), _label->layout().size());
}

float TextField::offsetOf(int place) const {
    const auto& characters = _label->layout().characters;
    if (characters.empty()) return 0;
    place = std::max(place - _firstShown, 0);
    if (place < int(characters.size())) return characters[place].place.x;
    return characters.back().place.x + characters.back().advance;
}

int TextField::placeAt(Vec2 screenPoint) const {
    if (!_label) return countCharacters(_text);
    const Rectangle& element = _label->rectangle();
    const float x = element.toLocal(screenPoint).x - element.rect().x;
    int place = _firstShown;
    for (const TextCharacter& character : _label->layout().characters)
        place += x > character.place.x + character.advance / 2;
    return place;
}

void TextField::OnPointerDown(const Touch& touch) {
    Control::OnPointerDown(touch);
    _wasJustPressed = pressed();
    if (!usable()) return;
    setFocus(true);
    moveTo(placeAt(touch.position), false);
}

void TextField::OnDrag(const Touch& touch) { moveTo(placeAt(touch.position), true); }

void TextField::write(std::string_view text) {
    const int first = std::min(_place, _otherEnd), end = std::max(_place, _otherEnd);
    std::string added = cleaned(text);
    if (_limit > 0) added.resize(byteOf(added, _limit - countCharacters(_text) + end - first));
    const size_t from = byteOf(_text, first), to = byteOf(_text, end);
    if (from == to && added.empty()) return;
    _text.replace(from, to - from, added);
    moveTo(first + countCharacters(added), false);
    tellChanged();
}

void TextField::press(Key key) {
    const bool selects = Pointer::current().shift(), hasSelection = _place != _otherEnd;
    const int first = std::min(_place, _otherEnd), end = std::max(_place, _otherEnd);
    switch (key) {
        case Key::Left: return moveTo(hasSelection && !selects ? first : _place - 1, selects);
        case Key::Right: return moveTo(hasSelection && !selects ? end : _place + 1, selects);
        case Key::Home: return moveTo(0, selects);
        case Key::End: return moveTo(countCharacters(_text), selects);
        case Key::SelectAll: _otherEnd = 0; return moveTo(countCharacters(_text), true);
        case Key::Backspace:
        case Key::Delete:
            if (!hasSelection) moveTo(key == Key::Backspace ? _place - 1 : _place + 1, true);
            return write("");
        case Key::Enter: {
            const Ref<TextField> alive = this;
            setFocus(false);
            _onSubmitted();
            if (alive) onSubmitted(_text);
            return;
        }
        case Key::Escape: return setFocus(false);
        default: return;
    }
}

void TextField::Update() {
    const bool wasJustPressed = std::exchange(_wasJustPressed, false);
    if (!_hasFocus) return;
    const Pointer& pointer = Pointer::current();
    if (pointer.pressed() && !wasJustPressed) return setFocus(false);
    const Ref<TextField> alive = this;
    for (size_t i = 0; alive && _hasFocus && i < pointer.keystrokes().size(); ++i) {
        const Keystroke& stroke = pointer.keystrokes()[i];
        if (const Key* key = std::get_if<Key>(&stroke))
            press(*key);
        else
            write(std::get<std::string>(stroke));
    }
}

CONTENT(TextField, "text", _text, "limit", _limit, "label", _label, "hint", _hint, "onChanged", _onChanged,
        "onSubmitted", _onSubmitted, "interactable", _interactable)
