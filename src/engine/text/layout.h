#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/fields.h"
#include "engine/draw/color8.h"

class Font;
class Fonts;
class Sprites;
struct Sprite;

ENUM(HorizontalAlign, Left, Center, Right)
ENUM(VerticalAlign, Top, Middle, Bottom)
// What becomes of text without room: it is shown all the same, left away, or left away with "…" in its place.
ENUM(TextOverflow, Overflow, Truncate, Ellipsis)

// How a text looks. Lengths are units of the canvas; the spacings are added to the usual ones, in hundredths of the
// size.
struct TextStyle {
    std::string font = "body";  // a style of fonts.json
    std::string material;       // of fonts.json, in place of `isOutlined`
    float size = 38;
    float smallestSize = 0;  // a text that is too wide shrinks down to this before it wraps; 0: it never shrinks
    Color color;
    bool isOutlined = false;
    bool hasTags = true;  // false for what players wrote: their tags are text
    bool wraps = true;
    bool isRightToLeft = false;
    HorizontalAlign horizontal = HorizontalAlign::Left;
    VerticalAlign vertical = VerticalAlign::Top;
    TextOverflow overflow = TextOverflow::Overflow;
    float characterSpacing = 0, wordSpacing = 0, lineSpacing = 0, paragraphSpacing = 0;
    FIELDS(font, material, size, smallestSize, color, isOutlined, hasTags, wraps, isRightToLeft, horizontal, vertical,
           overflow, characterSpacing, wordSpacing, lineSpacing, paragraphSpacing)
};

// A character of a laid-out text, or a picture among them.
struct TextCharacter {
    char32_t code = 0;
    int source = 0;          // where it stands in the text, in bytes
    bool isVisible = false;  // false for spaces and for what was left away
    Rect box;                // where its ink rests

    // Where its ink is drawn and in which colours: lower left, upper left, upper right, lower right. Both may be
    // changed before the text is painted.
    Vec2 corners[4];
    Color8 colors[4];

    const Sprite* sprite = nullptr;
    const Font* font = nullptr;
    unsigned glyph = ~0u;  // none
    bool isItalic = false;
    Vec2 place;         // on the base line
    float advance = 0;  // from there to the next one

    bool isAtRest() const;  // nobody moved the corners
};

// A text with a place for each of its characters. Needs no screen.
//
// Tags change parts of it: <b>, <i>, <s>, <color=#rrggbb>, <color=#rrggbbaa>, <color=green>, and <sprite name=gold>
// shows a picture.
class TextLayout {
public:
    // Reads and measures a text; `place` must follow.
    void write(std::string_view text, const TextStyle& style, Fonts& fonts, Sprites& sprites);
    // The room that it wants: wrapped into a width, or with one line for each paragraph.
    Vec2 preferredSize(float width = 1e9f);
    // Gives all characters their places in a box whose lower left corner is 0, 0.
    void place(Vec2 box);

    std::vector<TextCharacter> characters;
    struct Rule {  // a line through some of them, or below
        Rect area;
        Color8 color;
    };
    std::vector<Rule> rules;

    // What `place` found.
    float size() const { return _size; }                   // after shrinking
    int firstOverflowing() const { return _overflowing; }  // the first character without room; -1: all fit
    float outlineWidth() const;                            // 0: none
    Color8 outlineColor() const { return _outlineColor; }

private:
    // What a character was measured to be; lengths are shares of the size.
    struct Measure {
        float advance = 0;
        Vec2 offset;
        Color8 color;
        bool isSpace = false, mayBreakBefore = false, mayPartBefore = false, isLeftToRight = true, isStruck = false;
    };
    struct Line {
        size_t first = 0, end = 0;  // without the spaces before the next line
        float width = 0, top = 0;
        bool hasEllipsis = false;
    };
    void shape(std::u32string_view codes, size_t first, size_t count);
    void takeEllipsis(const Font& font);
    enum class Breaks { None, BetweenPhrases, Anywhere };
    bool breakLines(float width, Breaks breaks);
    void balanceLines(float width);
    float widthOf(const Line& line) const;
    float widestLine() const;
    bool isOutside(const Line& line, float size, Vec2 box) const;
    float fittingSize(Vec2 box);
    void cut(Line& line, float width, bool goesOn);
    void placeLine(const Line& line, float left, float baseLine);
    void placeCharacter(TextCharacter& character, const Measure& measure, Vec2 start);
    void addRule(Vec2 start, float width, Color8 color);

    const Fonts* _fonts = nullptr;
    TextStyle _style;
    Color8 _outlineColor;
    bool _isUnderlined = false;
    std::vector<Measure> _measures;  // of `characters`, which end with the ellipses that `place` adds
    std::vector<Line> _lines;
    TextCharacter _ellipsis;
    Measure _ellipsisMeasure;
    float _middle = 0, _size = 0;
    int _overflowing = -1;
};
