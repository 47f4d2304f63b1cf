#include "engine/text/markup.h"

#include <charconv>
#include <optional>

#include "engine/base/utf8.h"
#include "engine/text/fonts.h"

static constexpr char32_t pictureCharacter = 0xFFFC;

static bool skip(std::string_view& text, std::string_view start) {
    if (!text.starts_with(start)) return false;
    text.remove_prefix(start.size());
    return true;
}

static std::string_view withoutQuotes(std::string_view value) {
    bool quoted = value.size() >= 2 && value.front() == '"' && value.back() == '"';
    return quoted ? value.substr(1, value.size() - 2) : value;
}

static std::optional<Color8> readColor(std::string_view value, const Fonts& fonts) {
    if (!skip(value, "#")) return fonts.color(value);
    if (value.size() != 6 && value.size() != 8) return {};
    unsigned number = 0;
    auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), number, 16);
    if (end != value.data() + value.size()) return {};
    if (value.size() == 6) number = number << 8 | 255;
    return Color8(number >> 24, number >> 16 & 255, number >> 8 & 255, number & 255);
}

static bool openTag(int& open) {
    ++open;
    return true;
}

static bool closeTag(int& open) {
    if (open == 0) return false;
    --open;
    return true;
}

namespace {
struct MarkupReader {
    const Fonts& fonts;
    int bold = 0, italic = 0, struck = 0;
    std::vector<Color8> colors;
    std::string_view sprite;

    // Applies a tag, given without its angle brackets. Returns false if the tag is invalid.
    bool read(std::string_view tag) {
        if (tag == "b") return openTag(bold);
        if (tag == "i") return openTag(italic);
        if (tag == "s") return openTag(struck);
        if (tag == "/b") return closeTag(bold);
        if (tag == "/i") return closeTag(italic);
        if (tag == "/s") return closeTag(struck);
        if (tag == "/color") {
            if (colors.empty()) return false;
            colors.pop_back();
            return true;
        }
        if (skip(tag, "color=")) {
            std::optional<Color8> color = readColor(withoutQuotes(tag), fonts);
            if (color) colors.push_back(*color);
            return color.has_value();
        }
        if (skip(tag, "sprite name=")) sprite = withoutQuotes(tag);
        return !sprite.empty();
    }
};
}  // namespace

std::vector<MarkedCharacter> readMarkup(std::string_view text, const Fonts& fonts, bool hasTags) {
    std::vector<MarkedCharacter> characters;
    characters.reserve(text.size());
    MarkupReader reader{.fonts = fonts};
    std::string_view rest = text;
    while (!rest.empty()) {
        MarkedCharacter next;
        next.source = int(text.size() - rest.size());
        size_t end = hasTags && rest.front() == '<' ? rest.find('>') : std::string_view::npos;
        if (end != std::string_view::npos && reader.read(rest.substr(1, end - 1))) {
            rest.remove_prefix(end + 1);
            if (reader.sprite.empty()) continue;
            next.code = pictureCharacter;
            next.sprite = reader.sprite;
            reader.sprite = {};
        } else {
            next.code = takeCharacter(rest);
        }
        if (next.code == '\r') continue;
        next.isBold = reader.bold;
        next.isItalic = reader.italic;
        next.isStruck = reader.struck;
        next.isColored = !reader.colors.empty();
        if (next.isColored) next.color = reader.colors.back();
        characters.push_back(next);
    }
    return characters;
}
