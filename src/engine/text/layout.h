#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/fields.h"
#include "engine/draw/color8.h"

class Font;
class Fonts;
class SpriteLibrary;
struct Sprite;

ENUM(HorizontalAlign, Left, Center, Right)
ENUM(VerticalAlign, Top, Middle, Bottom)
// What happens to text that does not fit: it is still shown, cut off, or cut off with "…".
ENUM(TextOverflow, Overflow, Truncate, Ellipsis)

// The style of a text. Lengths are in canvas units. The spacings are added to the normal ones, in hundredths of the
// font size.
struct TextStyle {
    std::string font = "body";  // the name of a style in fonts.json
    std::string material;       // the name of a material in fonts.json, which replaces `isOutlined`
    float size = 38;
    float smallestSize = 0;  // a text that is too wide shrinks down to this size before it wraps; 0: it never shrinks
    Color color;
    bool isOutlined = false;
    bool hasTags = true;  // false for text that players wrote: tags in it are shown as text
    bool wraps = true;
    bool isRightToLeft = false;
    HorizontalAlign horizontal = HorizontalAlign::Left;
    VerticalAlign vertical = VerticalAlign::Top;
    TextOverflow overflow = TextOverflow::Overflow;
    float characterSpacing = 0, wordSpacing = 0, lineSpacing = 0, paragraphSpacing = 0;
    FIELDS(font, material, size, smallestSize, color, isOutlined, hasTags, wraps, isRightToLeft, horizontal, vertical,
           overflow, characterSpacing, wordSpacing, lineSpacing, paragraphSpacing)
};

// A character of a laid-out text, or an inline sprite.
struct TextCharacter {
    char32_t code = 0;
    int source = 0;          // the character's byte offset in the text
    bool isVisible = false;  // false for spaces and for text that was left out
    Rect box;                // the bounding box of the glyph or sprite, as laid out

    // The corners and colours with which the character is drawn: lower left, upper left, upper right, lower right. Both
    // may be changed before the text is painted.
    Vec2 corners[4];
    Color8 colors[4];

    const Sprite* sprite = nullptr;
    const Font* font = nullptr;
    unsigned glyph = ~0u;  // the glyph's index in `font`; ~0u: none
    bool isItalic = false;
    Vec2 place;         // the character's origin on the baseline
    float advance = 0;  // the distance to the next character

    bool isAtRest() const;  // whether the corners are still those of `box`
};

// Lays out a text and stores the position of each character. Works without a screen.
//
// Supported tags: <b>, <i>, <s>, <color=#rrggbb>, <color=#rrggbbaa>, <color=green>, and <sprite name=gold> for an
// inline sprite.
class TextLayout {
public:
    // Reads and measures a text. Call `place` afterwards.
    void write(std::string_view text, const TextStyle& style, Fonts& fonts, SpriteLibrary& sprites);
    // Returns the size of the text when wrapped to this width. By default, each paragraph is on one line.
    Vec2 preferredSize(float width = 1e9f);
    // Positions the characters in a box whose lower left corner is (0, 0).
    void place(Vec2 box);

    std::vector<TextCharacter> characters;
    struct Rule {  // a strikethrough or underline
        Rect area;
        Color8 color;
    };
    std::vector<Rule> rules;

    // Call `place` before using these functions.

    float size() const { return _size; }                   // the size of the font after shrinking
    int firstOverflowing() const { return _overflowing; }  // index of the first character that does not fit, or -1
    float outlineWidth() const;                            // 0 if there is no outline
    Color8 outlineColor() const { return _outlineColor; }

private:
    // The metrics of a character. Lengths are relative to the font size.
    struct Measure {
        float advance = 0;
        Vec2 offset;
        Color8 color;
        bool isSpace = false, mayBreakBefore = false, mayBreakBetweenPhrases = false, isLeftToRight = true,
             isStruck = false;
    };
    struct Line {
        size_t first = 0, end = 0;  // the characters of the line, without trailing spaces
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
    std::vector<Measure> _measures;  // the metrics of `characters`, without the ellipses that `place` adds
    std::vector<Line> _lines;
    TextCharacter _ellipsis;
    Measure _ellipsisMeasure;
    float _middle = 0, _size = 0;
    int _overflowing = -1;
};
