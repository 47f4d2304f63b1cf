#pragma once
#include "engine/canvas/graphic.h"
#include "engine/text/layout.h"

// Shows a text, its own or the one of a key in the player's language. Tags and styles are those of TextLayout; in files
// the fields of the style stand beside the text: {"key": "SHOP_TITLE", "font": "title", "size": 74}.
//
// A line that is too long shrinks to three quarters of its size before it wraps, unless the style says otherwise.
class Label : public Graphic {
public:
    Label();

    const std::string& text() const { return _text; }
    void setText(std::string_view text);
    const std::string& key() const { return _key; }
    void setKey(std::string_view key);
    Event<> onTextGiven;  // before a text or key is set: whoever kept the old one up to date lets go
    void setMaterial(std::string_view name);  // of fonts.json; empty: as its style says
    TextStyle style() const;
    void setStyle(const TextStyle& style);

    Vec2 preferredSize(float width = 1e9f);  // wrapped into a width, or with one line for each paragraph

    // The characters in their places. Call changed() after moving or colouring them; they are as before once the text,
    // its style or the element's size changes.
    TextLayout& layout();

protected:
    void Awake() override;
    void paint(Painter& painter) override;
    Vec2 wantedSize(float width) override { return preferredSize(width); }
    virtual void textChanged() {}  // it may change the style

    std::string _text, _key;
    TextStyle _style;

private:
    void read();
    void write();
    bool _isWritten = false;
    Vec2 _placedIn{-1, -1};
    TextLayout _layout;
};
