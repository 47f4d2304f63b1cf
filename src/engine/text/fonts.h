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

// How letters look, whatever their font and size.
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

    // Sets the language by its name in the table. Languages that the table does not name use "default".
    void setLanguage(std::string_view name);

    struct Choice {
        const Font* normal;
        const Font* bold;
    };
    // Chooses the fonts for a whole text: those of the present language, if they have all of its characters. A foreign
    // name may get the fonts of another language.
    Choice choose(std::u32string_view text, std::string_view style);
    // Returns the fallback font for a character that the chosen fonts lack; null if there is none.
    const Font* withCharacter(char32_t character) const;

    float lineHeight() const { return _lineHeight; }      // the distance of two lines, as a share of the font's size
    float spriteHeight() const { return _spriteHeight; }  // the height of pictures, as a share of the font's size
    float outlineWidth(float size) const { return size * (size < _largeSize ? _outline : _largeOutline); }
    Color8 outlineColor() const { return _outlineColor; }

    // These find materials, colours and pictures by their names in the table.
    const TextMaterial& material(std::string_view name);  // an unknown material is logged once, and plain
    std::optional<Color> color(std::string_view name) const;
    std::string_view picture(std::string_view name) const;  // the sprite for <sprite name=…>; mostly of the same name

private:
    struct Style {
        std::string name;
        size_t bold;  // the style that is used inside <b>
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
