#include "engine/canvas/label.h"

#include "engine/canvas/screen.h"
#include "engine/canvas/texts.h"
#include "engine/draw/painter.h"

static constexpr float usualShrinking = 0.75f;

Label::Label() {
    _takesPresses = false;
    _style.smallestSize = -1;
    _style.horizontal = HorizontalAlign::Center;
    _style.vertical = VerticalAlign::Middle;
}

void Label::Awake() {
    Graphic::Awake();
    on(Texts::current().onLanguageChanged, &Label::read);
    read();
}

void Label::read() {
    if (!_key.empty()) _text = Texts::current()(_key);
    _isWritten = false;
    textChanged();  // may measure the text and then change its style
    _isWritten = false;
    changed();
}

void Label::setText(std::string_view text) {
    onTextGiven();
    if (text == _text && _key.empty()) return;
    _text = text;
    _key.clear();
    read();
}

void Label::setKey(std::string_view key) {
    onTextGiven();
    _key = key;
    read();
}

void Label::setMaterial(std::string_view name) {
    if (name == _style.material) return;
    _style.material = name;
    read();
}

TextStyle Label::style() const {
    TextStyle style = _style;
    style.color = color();
    return style;
}

void Label::setStyle(const TextStyle& style) {
    _style = style;
    setColor(style.color);
    read();
}

void Label::write() {
    const Color opaque = color().withAlpha(1);
    if (_isWritten && opaque == _style.color) return;
    _style.color = opaque;
    TextStyle style = _style;
    if (style.smallestSize < 0) style.smallestSize = style.size * usualShrinking;
    _layout.write(_text, style, Screen::current().fonts(), Screen::current().sprites());
    _placedIn = {-1, -1};
    _isWritten = true;
}

Vec2 Label::preferredSize(float width) {
    write();
    return _layout.preferredSize(width);
}

TextLayout& Label::layout() {
    write();
    if (const Vec2 size = rectangle().size(); size != _placedIn) {
        _layout.place(size);
        _placedIn = size;
    }
    return _layout;
}

void Label::paint(Painter& painter) {
    const Rect area = rectangle().rect();
    painter.text(layout(), {area.x, area.y});
}

CONTENT(Label, "text", _text, "key", _key, "font", _style.font, "material", _style.material, "size", _style.size,
        "smallestSize", _style.smallestSize, "color", _color, "isOutlined", _style.isOutlined, "hasTags",
        _style.hasTags, "wraps", _style.wraps, "isRightToLeft", _style.isRightToLeft, "horizontal", _style.horizontal,
        "vertical", _style.vertical, "overflow", _style.overflow, "characterSpacing", _style.characterSpacing,
        "wordSpacing", _style.wordSpacing, "lineSpacing", _style.lineSpacing, "paragraphSpacing",
        _style.paragraphSpacing, "takesPresses", _takesPresses)
