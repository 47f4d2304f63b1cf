#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/fields.h"
#include "engine/draw/color8.h"

class Font;

// How letters are dressed, whatever their font and size.
struct TextMaterial {
    std::optional<Color> outline;
    bool isUnderlined = false;
    FIELDS(outline, isUnderlined)
};

// The fonts of all languages. A table in the content (fonts.json) names a font file for every language and style.
class Fonts {
public:
    explicit Fonts(std::string_view address = "fonts");
    ~Fonts();
    Fonts(const Fonts&) = delete;

    // By its name in the table; languages that it does not name take "default".
    void setLanguage(std::string_view name);

    struct Choice {
        const Font* normal;
        const Font* bold;
    };
    // The fonts for a whole text: those of the present language or, for a foreign name, of one that has all its
    // characters.
    Choice choose(std::u32string_view text, std::string_view style);
    // A font for a character that the chosen ones lack; null if there is none.
    const Font* withCharacter(char32_t character) const;

    float lineHeight() const { return _lineHeight; }      // from line to line, as a share of the size
    float spriteHeight() const { return _spriteHeight; }  // of pictures among characters, as a share of their size
    float outlineWidth(float size) const { return size * (size < _largeSize ? _outline : _largeOutline); }
    Color8 outlineColor() const { return _outlineColor; }

    // What the table has names for.
    const TextMaterial& material(std::string_view name);  // an unknown one is logged once, and plain
    std::optional<Color> color(std::string_view name) const;
    std::string_view picture(std::string_view name) const;  // the sprite of <sprite name=…>; mostly that name

private:
    struct Style {
        std::string name;
        size_t bold;  // the style that <b> turns it into
    };
    struct Language {
        std::string name;
        std::vector<const Font*> fonts;  // one for each style
    };
    size_t findStyle(std::string_view name);

    std::vector<std::unique_ptr<Font>> _fonts;
    std::vector<Style> _styles;
    std::vector<Language> _languages;  // "default" is the first
    std::map<std::string, TextMaterial, std::less<>> _materials;
    std::map<std::string, Color, std::less<>> _colors;
    std::map<std::string, std::string, std::less<>> _pictures;
    size_t _language = 0;
    float _lineHeight = 1.2f, _spriteHeight = 1, _outline = 0, _largeOutline = 0, _largeSize = 0;
    Color8 _outlineColor;
};
