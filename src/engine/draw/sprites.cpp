#include "engine/draw/sprites.h"

#include <algorithm>
#include <charconv>
#include <cstring>
#include <tuple>

#include "engine/base/log.h"
#include "engine/data/content.h"
#include "engine/draw/color8.h"
#include "engine/draw/picture.h"
#include "engine/storage/files.h"

// Parses the number at the start of `text` and removes it from there. Returns 0 if there is none.
static float takeNumber(std::string_view& text) {
    float number = 0;
    text.remove_prefix(std::min(text.find_first_not_of(" ,"), text.size()));
    const auto end = std::from_chars(text.data(), text.data() + text.size(), number).ptr;
    text.remove_prefix(end - text.data());
    return number;
}

static std::string_view attribute(std::string_view tag, std::string_view name) {
    const size_t start = tag.find(format(" {}=\"", name));
    if (start == tag.npos) return {};
    tag.remove_prefix(start + name.size() + 3);
    return tag.substr(0, tag.find('"'));
}

static Vec2 sizeOfSvg(std::string_view file) {
    const size_t start = file.find("<svg");
    if (start == file.npos) return {};
    const std::string_view tag = file.substr(start, file.find('>', start) - start);
    std::string_view width = attribute(tag, "width"), height = attribute(tag, "height");
    if (!width.empty() && !height.empty() && !width.ends_with('%')) return {takeNumber(width), takeNumber(height)};
    std::string_view box = attribute(tag, "viewBox");
    takeNumber(box);
    takeNumber(box);
    const float boxWidth = takeNumber(box);
    return {boxWidth, takeNumber(box)};
}

static bool isLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }
static bool isDigit(char c) { return c >= '0' && c <= '9'; }

// Returns whether an SVG contains a number that is far too large for an image. SDL2_image hangs on some such files.
static bool hasAbsurdNumber(std::string_view svg) {
    const auto at = [&](size_t i) { return i < svg.size() ? svg[i] : ' '; };
    for (size_t i = 0; i < svg.size(); ++i) {
        // Skip colours and words, which may contain digits.
        if (at(i) == '#' || (isLetter(at(i)) && isLetter(at(i + 1)))) {
            while (isLetter(at(i + 1)) || isDigit(at(i + 1))) ++i;
        } else if (isDigit(at(i))) {
            float number = 0;
            const auto [end, error] = std::from_chars(&svg[i], svg.data() + svg.size(), number);
            if (error != std::errc() || number > 5 * Sprite::largest) return true;
            i = end - svg.data() - 1;
        }
    }
    return false;
}

static Vec2 sizeOfPng(std::string_view file) {
    if (file.size() < 24 || !file.starts_with("\x89PNG")) return {};
    const auto number = [&](size_t at) {
        unsigned value = 0;
        for (size_t i = 0; i < 4; ++i) value = value << 8 | static_cast<unsigned char>(file[at + i]);
        return float(value);
    };
    return {number(16), number(20)};
}

SpriteLibrary::SpriteLibrary() {
    Json slices;
    if (ContentFiles::readJson("sprites/slices", slices)) fromJson(_slices, slices, {"sprites/slices"});
}

const Sprite& SpriteLibrary::find(std::string_view address) {
    const auto known = _sprites.find(address);
    if (known != _sprites.end()) return known->second;

    Sprite& sprite = _sprites[std::string(address)];
    std::string problem;
    std::string path = ContentFiles::find(address, ".svg", problem);
    sprite.isVector = !path.empty();
    if (path.empty()) path = ContentFiles::find(address, ".png", problem);
    if (path.empty()) {
        logError("There is no picture '{}'", address);
        return sprite;
    }
    const Result<std::string> file = readFile(path);
    const Vec2 size = !file ? Vec2() : sprite.isVector ? sizeOfSvg(file.value) : sizeOfPng(file.value);
    if (!(size.x >= 1 && size.y >= 1 && size.x <= Sprite::largest && size.y <= Sprite::largest)) {
        logError(
            "{}: {}", path,
            file ? format("expected a picture of 1 to {} pixels in width and height", Sprite::largest) : file.error);
        return sprite;
    }
    if (sprite.isVector && hasAbsurdNumber(file.value)) {
        logError("{}: expected numbers up to {}", path, 5 * Sprite::largest);
        return sprite;
    }
    sprite.path = path;
    sprite.width = size.x;
    sprite.height = size.y;
    const std::string name = path.substr(path.rfind('/') + 1, path.rfind('.') - path.rfind('/') - 1);
    if (const auto slices = _slices.find(name); slices != _slices.end())
        std::tie(sprite.left, sprite.top, sprite.right, sprite.bottom) = std::tuple_cat(slices->second);
    return sprite;
}

static Picture checkerboard(int width, int height) {
    Picture picture(width, height);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            const bool isDark = (x * 6 / width + y * 6 / height) % 2;
            const Color8 color = isDark ? Color8(64, 0, 64) : Color8(255, 0, 255);
            std::memcpy(picture.at(x, y), &color, sizeof color);
        }
    }
    return picture;
}

// Restores the opacity of a picture's last column and row. A sprite rarely ends exactly at the edge of a pixel, so it
// covers the last pixels only partly, and the background would show through there as a thin line.
static void fillLastPixels(Picture& picture, const Sprite& sprite, int width, int height) {
    const float scale = std::min(float(width) / sprite.width, float(height) / sprite.height);
    const auto fill = [](unsigned char* pixel, float covered) {
        if (covered > 0.01f && covered < 1)
            pixel[3] = static_cast<unsigned char>(std::min(255.f, float(pixel[3]) / covered + 0.5f));
    };
    const int right = picture.width - 1, foot = picture.height - 1;
    for (int y = 0; y < picture.height; ++y) fill(picture.at(right, y), sprite.width * scale - float(right));
    for (int x = 0; x < picture.width; ++x) fill(picture.at(x, foot), sprite.height * scale - float(foot));
}

Picture SpriteLibrary::read(const Sprite& sprite, int width, int height) {
    if (sprite.path.empty()) return {};
    if (!sprite.isVector) return Picture::readPng(sprite.path);
    Picture picture = Picture::readSvg(sprite.path, width, height);
    fillLastPixels(picture, sprite, width, height);
    return picture;
}

Picture SpriteLibrary::orCheckerboard(Picture read, const Sprite& sprite, int width, int height) {
    if (!read.isEmpty()) return read;
    // From now on the sprite counts as missing, so that the error is logged only once.
    const auto same = [&](const auto& entry) { return &entry.second == &sprite; };
    std::ranges::find_if(_sprites, same)->second.path.clear();
    return checkerboard(width, height);
}

Picture SpriteLibrary::draw(const Sprite& sprite, int width, int height) {
    return orCheckerboard(read(sprite, width, height), sprite, width, height);
}
