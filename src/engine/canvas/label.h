#pragma once
#include "engine/canvas/graphic.h"
#include "engine/text/layout.h"

// Shows a text: either its own, or that of a key in the player's language. Tags and styles are those of TextLayout; in
// files the fields of the style stand beside the text: {"key": "SHOP_TITLE", "font": "title", "size": 74}.
//
// A line that is too long shrinks to three quarters of its size before it wraps, unless the style says otherwise.
class Label : public Graphic {
public:
    Label();

    const std::string& text() const { return _text; }
    void setText(std::string_view text);
    const std::string& key() const { return _key; }
    void setKey(std::string_view key);
    // Called before a text or a key is set, so that code which kept the old text up to date can stop.
    Event<> onTextGiven;
    // Sets one of the materials in fonts.json. If `name` is empty, the style's `isOutlined` counts instead.
    void setMaterial(std::string_view name);
    TextStyle style() const;
    void setStyle(const TextStyle& style);

    // Returns the size of the text when it is wrapped into this width. By default, each paragraph takes one line.
    Vec2 preferredSize(float width = 1e9f);

    // Returns the characters in their places. Call changed() after moving or colouring them. Such changes last until
    // the text, its style or the element's size changes.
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
