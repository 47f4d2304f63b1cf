#include "engine/text/fonts.h"

#include <algorithm>
#include <cstdio>
#include <map>

#include "engine/base/log.h"
#include "engine/data/content.h"
#include "engine/text/font.h"

namespace {
struct FontFile {
    std::string file;
    int face = 0;
    float size = 1, growth = 0;
    FIELDS(file, face, size, growth)
};
struct Outline {
    Color color;
    float width = 0, largeSize = 0, largeWidth = 0;
    FIELDS(color, width, largeSize, largeWidth)
};
using FontOfStyle = std::map<std::string, std::string>;

struct FontTable {
    float lineHeight = 1.2f, spriteHeight = 1;
    Outline outline;
    std::map<std::string, std::string> bold;
    std::map<std::string, FontFile> fonts;
    std::map<std::string, FontOfStyle> languages;
    std::map<std::string, TextMaterial> materials;
    std::map<std::string, Color> colors;
    std::map<std::string, std::string> pictures;
    FIELDS(lineHeight, spriteHeight, outline, bold, fonts, languages, materials, colors, pictures)
};
}  // namespace

// Returns the path of the system's default bold sans-serif font. It is the fallback if none of the fonts in fonts.json
// can be read, for example on distributions that store their fonts elsewhere.
static std::string systemFont() {
    std::string file;
    if (FILE* answer = popen("fc-match -f '%{file}' sans:bold 2>/dev/null", "r")) {
        char part[1024];
        while (const size_t size = fread(part, 1, sizeof part, answer)) file.append(part, size);
        pclose(answer);
    }
    return file;
}

Fonts::Fonts(std::string_view address) {
    FontTable table;
    Json json;
    if (ContentFiles::readJson(address, json)) fromJson(table, json, {address});
    _lineHeight = table.lineHeight;
    _spriteHeight = table.spriteHeight;
    _outline = table.outline.width;
    _largeOutline = table.outline.largeWidth;
    _largeSize = table.outline.largeSize;
    _outlineColor = table.outline.color;
    _materials.merge(table.materials);
    _colors.merge(table.colors);
    _pictures.merge(table.pictures);

    std::map<std::string, const Font*> working;
    for (auto& [name, font] : table.fonts) {
        _fonts.push_back(std::make_unique<Font>(font.file, font.face, font.size, font.growth));
        if (_fonts.back()->works())
            working[name] = _fonts.back().get();
        else
            logError("{}.json: the font '{}' cannot be read from {}; another one stands in", address, name, font.file);
    }
    // If the system has no font either, texts are still laid out, but invisible.
    if (working.empty()) _fonts.push_back(std::make_unique<Font>(systemFont(), 0, 1.f, 0.f));
    const Font* last = working.empty() ? _fonts.back().get() : working.begin()->second;

    FontOfStyle& common = table.languages["default"];
    if (common.empty()) common["body"] = "";
    for (auto& [style, font] : common) _styles.push_back({style, _styles.size()});
    for (auto& [style, bold] : table.bold) {
        const size_t changed = findStyle(bold);
        _styles[findStyle(style)].bold = changed;
    }

    const auto addLanguage = [&](const std::string& name, const FontOfStyle& fonts) {
        std::vector<const Font*> row(_styles.size());
        for (auto& [style, font] : fonts) {
            const size_t place = findStyle(style);
            row.resize(_styles.size());
            if (working.contains(font)) row[place] = working[font];
            if (!table.fonts.contains(font)) logError("{}.json: {}: there is no font '{}'", address, name, font);
        }
        // A style without a font uses another font of the same language, because the default fonts may lack the
        // language's characters.
        const auto any = std::ranges::find_if(row, [](const Font* font) { return font != nullptr; });
        std::ranges::replace(row, nullptr, any == row.end() ? last : *any);
        _languages.push_back({name, std::move(row)});
    };
    addLanguage("default", common);
    for (auto& [name, fonts] : table.languages)
        if (name != "default") addLanguage(name, fonts);
}

Fonts::~Fonts() = default;

void Fonts::setLanguage(std::string_view name) {
    const auto found = std::ranges::find(_languages, name, &Language::name);
    _language = found == _languages.end() ? 0 : found - _languages.begin();
}

size_t Fonts::findStyle(std::string_view name) {
    const auto found = std::ranges::find(_styles, name, &Style::name);
    if (found != _styles.end()) return found - _styles.begin();
    logError("There is no text style '{}'", name);
    // Add the style, so that the error is logged only once.
    for (Language& language : _languages) language.fonts.push_back(language.fonts.front());
    _styles.push_back({std::string(name), _styles.size()});
    return _styles.size() - 1;
}

Fonts::Choice Fonts::choose(std::u32string_view text, std::string_view style) {
    const size_t normal = findStyle(style);
    const auto hasAll = [&](const Language& language) {
        return std::ranges::all_of(text, [&](char32_t c) { return language.fonts[normal]->has(c); });
    };
    const Language* language = &_languages[_language];
    if (!hasAll(*language)) {
        const auto other = std::ranges::find_if(_languages, hasAll);
        if (other != _languages.end()) language = &*other;
    }
    return {language->fonts[normal], language->fonts[_styles[normal].bold]};
}

const Font* Fonts::withCharacter(char32_t character) const {
    for (const Language& language : _languages)
        for (const Font* font : language.fonts)
            if (font->has(character)) return font;
    return nullptr;
}

const TextMaterial& Fonts::material(std::string_view name) {
    if (const auto found = _materials.find(name); found != _materials.end()) return found->second;
    logError("There is no text material '{}'", name);
    return _materials[std::string(name)];
}

std::optional<Color> Fonts::color(std::string_view name) const {
    const auto found = _colors.find(name);
    return found == _colors.end() ? std::nullopt : std::optional(found->second);
}

std::string_view Fonts::picture(std::string_view name) const {
    const auto found = _pictures.find(name);
    return found == _pictures.end() ? name : found->second;
}
