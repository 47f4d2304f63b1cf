#include "engine/text/layout.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/sprites.h"
#include "engine/text/font.h"
#include "engine/text/fonts.h"
#include "engine/text/linebreak.h"
#include "engine/text/markup.h"

// The replacement for a character that no font has, such as most emoji. A font's own replacement glyph may look like a
// small letter.
static constexpr char32_t unknown = U'\u25A1';

// Unicode's tag characters start here, followed by variation selectors. They have no glyphs of their own.
static constexpr char32_t firstModifier = 0xE0000;

static constexpr float tolerance = 0.001f;                             // allows for rounding
static constexpr float ruleThickness = 0.08f, underlineDepth = 0.14f;  // relative to the font size

// Converts an alignment to a fraction: 0, 0.5 or 1.
template <class Align>
static float share(Align align) {
    return float(align) / 2;
}

static bool isRightToLeftScript(char32_t c) {
    return (c >= 0x590 && c < 0x900) || (c >= 0xFB1D && c < 0xFE00) || (c >= 0xFE70 && c < 0xFF00);
}

static bool isLeftToRightScript(char32_t c) {
    return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') ||
           (c >= 0xC0 && !(c >= 0x2000 && c < 0x2E80) && !isRightToLeftScript(c));
}

// Returns whether a character in a right-to-left text runs from left to right. Numbers and words in left-to-right
// scripts do, and so does everything between two of them.
static bool runsLeftToRight(std::u32string_view text, size_t at) {
    const auto isStrong = [](char32_t c) { return isLeftToRightScript(c) || isRightToLeftScript(c); };
    const auto after = std::find_if(text.begin() + at, text.end(), isStrong);
    const auto before = std::find_if(text.rend() - at - 1, text.rend(), isStrong);
    return after != text.end() && before != text.rend() && isLeftToRightScript(*after) && isLeftToRightScript(*before);
}

bool TextCharacter::isAtRest() const {
    for (int i = 0; i < 4; ++i)
        if (corners[i] != box.corner(i)) return false;
    return true;
}

void TextLayout::write(std::string_view text, const TextStyle& style, Fonts& fonts, SpriteLibrary& sprites) {
    _fonts = &fonts;
    _style = style;
    _lines.clear();
    _outlineColor = fonts.outlineColor();
    _isUnderlined = false;
    if (!style.material.empty()) {
        const TextMaterial& material = fonts.material(style.material);
        _style.isOutlined = material.outline.has_value();
        if (material.outline) _outlineColor = *material.outline;
        _isUnderlined = material.isUnderlined;
    }

    const std::vector<MarkedCharacter> marks = readMarkup(text, fonts, style.hasTags);
    std::u32string codes;
    for (const MarkedCharacter& mark : marks) codes += mark.code < ' ' ? ' ' : mark.code;
    const Fonts::Choice choice = fonts.choose(codes, style.font);
    _middle = choice.normal->middle();

    const Color8 color = style.color;
    characters.assign(marks.size(), {});
    _measures.assign(marks.size(), {});
    for (size_t i = 0; i < marks.size(); ++i) {
        const MarkedCharacter& mark = marks[i];
        TextCharacter& character = characters[i];
        Measure& measure = _measures[i];
        character.code = mark.code;
        character.source = mark.source;
        character.isItalic = mark.isItalic;
        measure.isStruck = mark.isStruck;
        measure.isSpace = isSpace(mark.code);
        measure.mayBreakBefore = mayBreakBefore(codes, i);
        measure.mayBreakBetweenPhrases = mayBreakBetweenPhrases(codes, i);
        measure.isLeftToRight = !style.isRightToLeft || runsLeftToRight(codes, i);
        if (mark.sprite.empty()) {
            measure.color = mark.isColored ? mark.color.withAlpha(mark.color.a * color.a / 255) : color;
            character.font = mark.isBold ? choice.bold : choice.normal;
            if (!character.font->has(mark.code)) {
                const Font* other = fonts.withCharacter(mark.code);
                if (!other && mark.code < firstModifier) {
                    codes[i] = unknown;
                    other = fonts.withCharacter(unknown);
                }
                if (other) character.font = other;
            }
        } else {
            measure.color = Color8().withAlpha(color.a);
            character.sprite = &sprites.find(fonts.picture(mark.sprite));
            measure.advance = fonts.spriteHeight() * character.sprite->width / character.sprite->height;
        }
    }

    // Shapes the text in runs of one font and direction. Starts with the last run, because a character may become
    // several glyphs, which shifts the indices of everything after it.
    for (size_t end = codes.size(), first; end > 0; end = first) {
        first = end - 1;
        const auto belongs = [&](size_t i) {
            return characters[i].font == characters[first].font &&
                   _measures[i].isLeftToRight == _measures[first].isLeftToRight;
        };
        while (first > 0 && belongs(first - 1)) --first;
        if (characters[first].font) shape(codes, first, end - first);
    }
    if (style.overflow == TextOverflow::Ellipsis) takeEllipsis(*choice.normal);
}

void TextLayout::shape(std::u32string_view codes, size_t first, size_t count) {
    const bool isLeftToRight = _measures[first].isLeftToRight;
    const std::vector<ShapedGlyph>& glyphs = characters[first].font->shape(codes.substr(first, count), !isLeftToRight);
    int last = -1;
    for (size_t i = glyphs.size(); i-- > 0;) {
        const ShapedGlyph& glyph = glyphs[isLeftToRight ? i : glyphs.size() - 1 - i];
        const size_t at = first + glyph.character;
        if (glyph.character == last) {
            characters.insert(characters.begin() + at, characters[at]);
            _measures.insert(_measures.begin() + at, _measures[at]);
            _measures[at + 1].mayBreakBefore = _measures[at + 1].mayBreakBetweenPhrases = false;
        }
        last = glyph.character;
        characters[at].glyph = glyph.glyph;
        Measure& measure = _measures[at];
        measure.offset = glyph.offset;
        measure.advance = glyph.advance;
        if (glyph.advance > 0) measure.advance += _style.characterSpacing / 100;
        if (measure.isSpace) measure.advance += _style.wordSpacing / 100;
    }
}

void TextLayout::takeEllipsis(const Font& font) {
    static constexpr char32_t dots[] = U"…";
    const Font* other = font.has(dots[0]) ? nullptr : _fonts->withCharacter(dots[0]);
    _ellipsis = {};
    _ellipsis.code = dots[0];
    _ellipsis.font = other ? other : &font;
    const ShapedGlyph& glyph = _ellipsis.font->shape(dots, false).front();
    _ellipsis.glyph = glyph.glyph;
    _ellipsisMeasure = {.advance = glyph.advance, .offset = glyph.offset, .color = _style.color};
}

// Breaks the text into lines for this width, which is relative to the font size. Returns false if a word had to be
// split or, with Breaks::BetweenPhrases, a phrase.
bool TextLayout::breakLines(float width, Breaks breaks) {
    _lines.clear();
    const size_t count = _measures.size();
    if (count == 0) return true;
    bool keepsWords = true;
    float top = 0;
    for (size_t next = 0; next <= count;) {  // a line break at the end of the text starts one more line
        Line line{.first = next, .top = top};
        size_t i = next, mayBreakAt = next, phraseEnd = next;
        for (float x = 0; i < count && characters[i].code != '\n'; ++i) {
            if (breaks == Breaks::BetweenPhrases ? _measures[i].mayBreakBetweenPhrases : _measures[i].mayBreakBefore)
                mayBreakAt = i;
            if (_measures[i].mayBreakBetweenPhrases) phraseEnd = i;
            x += _measures[i].advance;
            if (breaks != Breaks::None && i > next && x > width + tolerance && !_measures[i].isSpace) break;
        }
        const bool endsParagraph = i == count || characters[i].code == '\n';
        if (!endsParagraph) {
            if (phraseEnd - next > (mayBreakAt - next) / 2)
                i = phraseEnd;  // breaks after a phrase, rather than later inside the next one
            else if (mayBreakAt > next)
                i = mayBreakAt;
            else
                keepsWords = false;
        }
        next = endsParagraph ? i + 1 : i;
        while (i > line.first && _measures[i - 1].isSpace) --i;
        line.end = i;
        line.width = widthOf(line);
        _lines.push_back(line);
        top += _fonts->lineHeight() + (_style.lineSpacing + endsParagraph * _style.paragraphSpacing) / 100;
    }
    return keepsWords;
}

// Balances the lengths of a wrapped text's lines without adding a line, and breaks between phrases if possible. This
// helps to avoid a single word on the last line.
void TextLayout::balanceLines(float width) {
    static constexpr size_t most = 6;  // lines; in longer texts, uneven lines do not stand out
    const size_t count = _lines.size();
    if (count < 2 || count > most) return;
    const auto beginsWithinPhrase = [&](const Line& line) {
        return line.first > 0 && line.first < _measures.size() && !_measures[line.first].mayBreakBetweenPhrases;
    };
    for (const Breaks breaks : {Breaks::BetweenPhrases, Breaks::Anywhere}) {
        if (!breakLines(width, breaks) || _lines.size() != count) continue;
        const auto torn = std::ranges::count_if(_lines, beginsWithinPhrase);
        const auto suits = [&](float tried) {
            return breakLines(tried, breaks) && _lines.size() == count &&
                   std::ranges::count_if(_lines, beginsWithinPhrase) <= torn;
        };
        float low = 0, high = width;
        while (high - low > width / 50) {
            const float tried = (low + high) / 2;
            (suits(tried) ? high : low) = tried;
        }
        breakLines(high, breaks);
        return;
    }
    breakLines(width, Breaks::Anywhere);
}

float TextLayout::widthOf(const Line& line) const {
    float width = line.hasEllipsis ? _ellipsisMeasure.advance : 0;
    for (size_t i = line.first; i < line.end; ++i) width += _measures[i].advance;
    return width;
}

float TextLayout::widestLine() const { return std::ranges::max(_lines, {}, &Line::width).width; }

Vec2 TextLayout::preferredSize(float width) {
    const float size = fittingSize({width, 1e9f});
    breakLines(width / size, _style.wraps ? Breaks::Anywhere : Breaks::None);
    if (_lines.empty()) return {};
    return Vec2{widestLine(), _lines.back().top + _fonts->lineHeight()} * size;
}

// Returns whether a line does not fit into the height of the box. The first line always counts as fitting.
bool TextLayout::isOutside(const Line& line, float size, Vec2 box) const {
    return line.first > 0 && (line.top + 1) * size > box.y + tolerance;
}

// Returns the font size for the text in this box. Text that is too wide first shrinks, then wraps. Wrapped text may
// shrink too, so that all lines fit and no word is split.
float TextLayout::fittingSize(Vec2 box) {
    const float largest = _style.size, smallest = _style.smallestSize;
    if (smallest <= 0 || smallest >= largest || _measures.empty()) return largest;
    for (const Breaks breaks : {Breaks::None, Breaks::Anywhere}) {
        const auto suits = [&](float size) {
            return breakLines(box.x / size, breaks) && !isOutside(_lines.back(), size, box) &&
                   widestLine() <= box.x / size + tolerance;
        };
        if (suits(largest)) return largest;
        if (!suits(smallest)) {
            if (_style.wraps) continue;
            break;
        }
        float low = smallest, high = largest;
        while (high - low > largest / 200) {
            const float size = (low + high) / 2;
            (suits(size) ? low : high) = size;
        }
        return low;
    }
    return smallest;
}

void TextLayout::place(Vec2 box) {
    characters.resize(_measures.size());
    for (TextCharacter& character : characters) character.isVisible = false;
    rules.clear();
    _overflowing = -1;
    _size = fittingSize(box);
    breakLines(box.x / _size, _style.wraps ? Breaks::Anywhere : Breaks::None);
    if (_lines.empty()) return;
    if (_style.wraps) balanceLines(box.x / _size);

    const auto outside = std::ranges::find_if(_lines, [&](const Line& line) { return isOutside(line, _size, box); });
    const bool hidesLines = outside != _lines.end() && _style.overflow != TextOverflow::Overflow;
    if (outside != _lines.end()) _overflowing = int(outside->first);
    if (hidesLines) _lines.erase(outside, _lines.end());
    for (Line& line : _lines) cut(line, box.x / _size, hidesLines && &line == &_lines.back());

    const float lineHeight = _fonts->lineHeight() * _size;
    const float height = _lines.back().top * _size + lineHeight;
    const float top = box.y - (box.y - height) * share(_style.vertical);
    for (const Line& line : _lines)
        placeLine(line, (box.x - line.width * _size) * share(_style.horizontal),
                  top - line.top * _size - lineHeight / 2 - _middle * _size);
}

// Truncates a line that is too long, unless the style lets it overflow. `goesOn` means that the lines after this one
// are hidden, so this line ends with an ellipsis if the style has one.
void TextLayout::cut(Line& line, float width, bool goesOn) {
    const bool addsEllipsis = _style.overflow == TextOverflow::Ellipsis;
    if (line.width <= width + tolerance && !(goesOn && addsEllipsis)) return;
    const float room = width - (addsEllipsis ? _ellipsisMeasure.advance : 0);
    size_t end = line.first;
    for (float x = 0; end < line.end; ++end) {
        x += _measures[end].advance;
        if (x > room + tolerance) break;
    }
    if (end < line.end && (_overflowing < 0 || int(end) < _overflowing)) _overflowing = int(end);
    if (_style.overflow == TextOverflow::Overflow) return;
    while (addsEllipsis && end > line.first && _measures[end - 1].isSpace) --end;
    line.end = end;
    line.hasEllipsis = addsEllipsis;
    line.width = widthOf(line);
}

void TextLayout::placeLine(const Line& line, float left, float baseLine) {
    const bool isRightToLeft = _style.isRightToLeft;
    float edge = isRightToLeft ? left + line.width * _size : left;
    for (size_t i = line.first, end; i < line.end; i = end) {
        const bool runsRight = _measures[i].isLeftToRight;
        float width = 0;
        for (end = i; end < line.end && _measures[end].isLeftToRight == runsRight; ++end)
            width += _measures[end].advance * _size;
        if (isRightToLeft) edge -= width;
        float x = runsRight ? edge : edge + width;
        for (size_t k = i; k < end; ++k) {
            const float advance = _measures[k].advance * _size;
            if (!runsRight) x -= advance;
            placeCharacter(characters[k], _measures[k], {x, baseLine});
            if (runsRight) x += advance;
        }
        if (!isRightToLeft) edge += width;
    }
    if (!line.hasEllipsis) return;
    if (isRightToLeft) edge -= _ellipsisMeasure.advance * _size;
    TextCharacter& ellipsis = characters.emplace_back(_ellipsis);
    ellipsis.source = characters[line.end].source;
    placeCharacter(ellipsis, _ellipsisMeasure, {edge, baseLine});
}

void TextLayout::placeCharacter(TextCharacter& character, const Measure& measure, Vec2 start) {
    character.place = start + measure.offset * _size;
    character.advance = measure.advance * _size;
    if (character.sprite) {
        const Vec2 size = Vec2{measure.advance, _fonts->spriteHeight()} * _size;
        character.box = {start.x, start.y + _middle * _size - size.y / 2, size.x, size.y};
    } else {
        const Rect ink = character.font->box(character.glyph, character.isItalic);
        character.box = {character.place.x + ink.x * _size, character.place.y + ink.y * _size, ink.width * _size,
                         ink.height * _size};
    }
    character.isVisible = character.box.width > 0;
    for (int i = 0; i < 4; ++i) {
        character.corners[i] = character.box.corner(i);
        character.colors[i] = measure.color;
    }
    if (measure.isStruck) addRule(start + Vec2{0, _middle * _size}, character.advance, measure.color);
    if (_isUnderlined) addRule(start - Vec2{0, underlineDepth * _size}, character.advance, measure.color);
}

// Adds a strikethrough or underline to a character, or extends the one that ends where the character begins.
void TextLayout::addRule(Vec2 start, float width, Color8 color) {
    const Rect area{start.x, start.y - ruleThickness * _size / 2, width, ruleThickness * _size};
    const auto before = std::ranges::find_if(rules, [&](const Rule& rule) {
        return rule.area.y == area.y && rule.color == color && std::abs(rule.area.right() - area.x) < 0.5f;
    });
    if (before == rules.end())
        rules.push_back({area, color});
    else
        before->area.width += width;
}

float TextLayout::outlineWidth() const { return _style.isOutlined ? _fonts->outlineWidth(_size) : 0; }
