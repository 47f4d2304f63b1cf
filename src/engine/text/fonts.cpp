#include "engine/text/fonts.h"

#include <algorithm>
#include <fstream>
#include <map>
#include <sstream>

#include "engine/json.h"
#include "engine/log.h"
#include "engine/text/font.h"

namespace {
struct FontFile {
    std::string file;
    int face = 0;
    float size = 1;
};
struct Outline {
    Color color;
    float width = 0, largeSize = 0, largeWidth = 0;
};
using FontOfStyle = std::map<std::string, std::string>;

struct FontTable {
    float lineHeight = 1.2f, spriteHeight = 1;
    Outline outline;
    std::map<std::string, std::string> bold;
    std::map<std::string, FontFile> fonts;
    std::map<std::string, FontOfStyle> languages;
};
}  // namespace

static FontTable readTable(const std::string& path) {
    FontTable table;
    std::stringstream text;
    text << std::ifstream(path).rdbuf();
    Json json;
    std::string error;
    if (!Json::parse(text.str(), json, error)) logError("{}: {}", path, error);
    table.lineHeight = float(json["lineHeight"].asReal(1.2));
    table.spriteHeight = float(json["spriteHeight"].asReal(1));
    const Json& outline = json["outline"];
    table.outline = {Color::hex(0x47203f), float(outline["width"].asReal()), float(outline["largeSize"].asReal()),
                     float(outline["largeWidth"].asReal())};
    for (auto& [name, style] : json["bold"].members())
        table.bold[name] = style.asText();
    for (auto& [name, font] : json["fonts"].members())
        table.fonts[name] = {font["file"].asText(), int(font["face"].asInteger()), float(font["size"].asReal(1))};
    for (auto& [name, styles] : json["languages"].members())
        for (auto& [style, font] : styles.members())
            table.languages[name][style] = font.asText();
    return table;
}

Fonts::Fonts(const std::string& tablePath) {
    FontTable table = readTable(tablePath);
    _lineHeight = table.lineHeight;
    _spriteHeight = table.spriteHeight;
    _outline = table.outline.width;
    _largeOutline = table.outline.largeWidth;
    _largeSize = table.outline.largeSize;
    _outlineColor = table.outline.color;

    std::map<std::string, const Font*> working;
    for (auto& [name, font] : table.fonts) {
        _fonts.push_back(std::make_unique<Font>(font.file, font.face, font.size));
        if (_fonts.back()->works())
            working[name] = _fonts.back().get();
        else
            logError("{}: the font '{}' cannot be read from {}; another one stands in", tablePath, name, font.file);
    }
    // With no font at all, texts are laid out without any ink.
    if (working.empty()) _fonts.push_back(std::make_unique<Font>("", 0, 1.f));
    const Font* last = working.empty() ? _fonts.back().get() : working.begin()->second;

    FontOfStyle& common = table.languages["default"];
    if (common.empty()) common["body"] = "";
    for (auto& [style, font] : common)
        _styles.push_back({style, _styles.size()});
    for (auto& [style, bold] : table.bold)
        _styles[findStyle(style)].bold = findStyle(bold);

    const auto addLanguage = [&](const std::string& name, const FontOfStyle& fonts) {
        Language& language = _languages.emplace_back(name);
        for (size_t i = 0; i < _styles.size(); ++i) {
            const auto named = fonts.find(_styles[i].name);
            const auto font = named == fonts.end() ? working.end() : working.find(named->second);
            language.fonts.push_back(font == working.end() ? nullptr : font->second);
        }
        // Better another style of the same language than a font that may not know its characters.
        const auto any = std::ranges::find_if(language.fonts, [](const Font* font) { return font != nullptr; });
        const Font* instead = any == language.fonts.end() ? last : *any;
        for (const Font*& font : language.fonts)
            if (!font) font = instead;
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
    // Entered like a known one, so that this is said once.
    for (Language& language : _languages)
        language.fonts.push_back(language.fonts.front());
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
