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

// The outline and underline of a text, independent of its font and size.
struct TextMaterial {
    std::optional<Color> outline;
    bool isUnderlined = false;
    FIELDS(outline, isUnderlined)
};

// The fonts of all languages. fonts.json lists them by language and style.
class Fonts {
public:
    explicit Fonts(std::string_view address = "fonts");
    ~Fonts();
    Fonts(const Fonts&) = delete;

    // Sets the language by its name in fonts.json. Languages that are not listed there use "default".
    void setLanguage(std::string_view name);

    struct Choice {
        const Font* normal;
        const Font* bold;
    };
    // Chooses the fonts for a whole text: those of the current language, if they have all characters of the text.
    // Otherwise looks for another language whose fonts do, for example for a foreign name.
    Choice choose(std::u32string_view text, std::string_view style);
    // Returns the fallback font for a character that the chosen fonts lack; null if there is none.
    const Font* withCharacter(char32_t character) const;

    float lineHeight() const { return _lineHeight; }      // the distance between two lines, relative to the font size
    float spriteHeight() const { return _spriteHeight; }  // the height of inline sprites, relative to the font size
    float outlineWidth(float size) const { return size * (size < _largeSize ? _outline : _largeOutline); }
    Color8 outlineColor() const { return _outlineColor; }

    // These functions look up materials, colours and sprites by their names in fonts.json.

    const TextMaterial& material(std::string_view name);  // an unknown name is logged once, and gives a plain material
    std::optional<Color> color(std::string_view name) const;
    std::string_view picture(std::string_view name) const;  // the sprite for <sprite name=…>; defaults to `name`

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
