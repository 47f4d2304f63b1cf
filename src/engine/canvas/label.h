#pragma once
#include "engine/canvas/graphic.h"
#include "engine/text/layout.h"

// Shows a text: either a fixed one, or the localised text for a key. See TextLayout for tags and TextStyle for styles.
// In files, the style's fields are next to the text:
//     {"key": "SHOP_TITLE", "font": "title", "size": 74}
//
// Text that is too wide shrinks to as little as three quarters of its size before it wraps, unless the style sets
// `smallestSize`.
class Label : public Graphic {
public:
    Label();

    const std::string& text() const { return _text; }
    void setText(std::string_view text);
    const std::string& key() const { return _key; }
    void setKey(std::string_view key);
    // Called before a text or key is set, so that code that was updating the old text can stop.
    Event<> onTextGiven;
    // Sets one of the materials in fonts.json. If `name` is empty, the style's `isOutlined` applies instead.
    void setMaterial(std::string_view name);
    TextStyle style() const;
    void setStyle(const TextStyle& style);

    // Returns the size of the text when wrapped to this width. By default, each paragraph is on one line.
    Vec2 preferredSize(float width = 1e9f);

    // Returns the laid-out characters. Call changed() after moving or recolouring them. Those changes are lost when the
    // text, its style or the element's size changes.
    TextLayout& layout();

protected:
    void Awake() override;
    void paint(Painter& painter) override;
    Vec2 wantedSize(float width) override { return preferredSize(width); }
    virtual void textChanged() {}  // called when the text or its style has been set; may change the style

    std::string _text, _key;
    TextStyle _style;

private:
    void read();
    void write();
    bool _isWritten = false;
    Vec2 _placedIn{-1, -1};
    TextLayout _layout;
};
