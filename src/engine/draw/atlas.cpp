#include "engine/draw/atlas.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cstring>
#include <tuple>
#include <utility>

#include "engine/base/log.h"

// Growing the atlas would stall a frame, so it starts as large as it usually gets.
static constexpr int textureWidth = Atlas::widest + 2 * PaddedPicture::padding, usualHeight = 5460, bandHeight = 1364;
static constexpr int whiteSize = 4;

void AtlasBand::clear() { skyline = {{0, y}}; }

// Reserves the lowest position where an image fits (skyline packing), so that large images and glyphs can share a band
// with little wasted space.
std::optional<AtlasBand::Place> AtlasBand::reserve(int width, int height) {
    const auto endOf = [this](size_t step) { return step + 1 < skyline.size() ? skyline[step + 1].x : textureWidth; };
    size_t first = 0;
    const int highest = this->y + this->height - height;  // the highest position at which the image would fit
    int lowest = highest + 1;
    for (size_t i = 0; i < skyline.size() && skyline[i].x + width <= textureWidth; ++i) {
        int top = skyline[i].y;
        for (size_t j = i + 1; j < skyline.size() && skyline[j].x < skyline[i].x + width && top < lowest; ++j)
            top = std::max(top, skyline[j].y);
        if (top >= lowest) continue;
        lowest = top;
        first = i;
    }
    if (lowest > highest) return {};

    const Place place{skyline[first].x, lowest};
    size_t last = first;  // the skyline step in which the image ends
    while (endOf(last) < place.x + width) ++last;
    const Place rest{place.x + width, skyline[last].y};
    const bool hasRest = endOf(last) > rest.x;
    skyline[first].y = place.y + height;
    skyline.erase(skyline.begin() + long(first) + 1, skyline.begin() + long(last) + 1);
    if (hasRest) skyline.insert(skyline.begin() + long(first) + 1, rest);
    return place;
}

Atlas::Atlas() : _texture(textureWidth, usualHeight), _used(whiteSize) {
    const std::vector<unsigned char> white(whiteSize * whiteSize * 4, 255);
    _texture.write(0, 0, whiteSize, whiteSize, white.data());
}

size_t Atlas::Hash::operator()(const AtlasKey& key) const {
    size_t hash = reinterpret_cast<size_t>(key.source) >> 4;
    for (size_t part : {size_t(key.glyph), size_t(key.width) << 16 | key.height, size_t(key.shift) << 1 | key.isItalic})
        hash = (hash ^ part) * 0x9E3779B97F4A7C15u;
    return hash ^ hash >> 32;
}

const AtlasPart* Atlas::find(const AtlasKey& key) {
    const auto part = _parts.find(key);
    if (part == _parts.end()) return nullptr;
    if (part->second.band) part->second.band->lastUse = ++_uses;
    return &part->second;
}

PaddedPicture::PaddedPicture(const Picture& picture) : width(picture.width), height(picture.height) {
    if (picture.isEmpty()) return;
    const size_t row = size_t(width + 2 * padding) * 4, side = size_t(padding) * 4;
    pixels.resize(row * size_t(height + 2 * padding));
    unsigned char* to = pixels.data();
    std::memset(to, 0, padding * row);
    to += padding * row;
    isSolid = true;
    for (int y = 0; y < height; ++y, to += row) {
        std::memset(to, 0, side);
        isSolid &= premultiplyAlpha(picture.at(0, y), to + side, width);
        std::memset(to + row - side, 0, side);
    }
    std::memset(to, 0, padding * row);
}

const AtlasPart& Atlas::add(const AtlasKey& key, const PaddedPicture& picture, Vec2 corner) {
    static constexpr int padding = PaddedPicture::padding;
    AtlasPart& part = _parts[key];
    part = {.width = picture.width, .height = picture.height, .corner = corner, .isSolid = picture.isSolid};
    if (picture.isEmpty()) return part;

    const int width = picture.width + 2 * padding, height = picture.height + 2 * padding;
    AtlasBand* band = nullptr;
    std::optional<AtlasBand::Place> place;
    for (size_t i = 0; i < _bands.size() && !place; ++i) {
        band = _bands[i].get();
        place = band->reserve(width, height);
    }
    if (!place && width <= textureWidth) {
        band = addBand(height);
        if (band) place = band->reserve(width, height);
    }
    if (!place) {
        logError("There is no room for another picture of {} x {} pixels", picture.width, picture.height);
        return part;
    }
    part.band = band;  // set after addBand, which may empty a band and erase its parts
    band->lastUse = ++_uses;
    _added += long(width) * height;
    _texture.write(place->x, place->y, width, height, picture.pixels.data());
    part.x = place->x + padding;
    part.y = place->y + padding;
    return part;
}

AtlasBand* Atlas::addBand(int height) {
    // Bands have only two heights, so that the band of a tall image can be reused for a slightly taller one.
    height = height > bandHeight ? 2 * bandHeight : bandHeight;
    const auto hasRows = [&] { return _used + height <= _texture.height(); };
    while (!hasRows()) {
        if (_texture.height() >= usualHeight) {
            if (AtlasBand* band = reuseBand(height)) return band;
            if (std::exchange(_mayEvict, false))
                if (AtlasBand* band = evictBand(height)) return band;
        }
        if (!grow()) return nullptr;
    }
    AtlasBand& band = *_bands.emplace_back(std::make_shared<AtlasBand>());
    band.y = _used;
    band.height = height;
    band.clear();
    _used += height;
    return &band;
}

// Empties and returns the least recently used band that is tall enough and not held by any drawing. Returns null if
// there is none.
AtlasBand* Atlas::reuseBand(int height) {
    AtlasBand* least = nullptr;
    for (const std::shared_ptr<AtlasBand>& band : _bands) {
        const bool isFree = band.use_count() == 1 && band->height >= height;
        if (isFree && (!least || band->lastUse < least->lastUse)) least = band.get();
    }
    if (!least) return nullptr;
    forget(least);
    least->clear();
    return least;
}

void Atlas::forget(const AtlasBand* band) {
    std::erase_if(_parts, [band](const auto& entry) { return entry.second.band == band; });
}

// May evict a band if drawings hold all of them. The drawings that use the evicted band must then be recorded again.
// Without this, every band would end up held in a long game, some for a single glyph, and the atlas would keep growing.
void Atlas::makeRoom() {
    _mayEvict = true;
    if (std::exchange(_hasEvicted, false)) _added = 0;  // images that were evicted and added again do not count
    const auto isFree = [](const std::shared_ptr<AtlasBand>& band) { return band.use_count() == 1; };
    const bool isLittle = _added < long(textureWidth) * bandHeight / 4;
    if (isLittle || _used + bandHeight <= _texture.height() || std::ranges::any_of(_bands, isFree)) return;

    evictBand(bandHeight);
}

AtlasBand* Atlas::evictBand(int height) {
    const auto order = [height](const std::shared_ptr<AtlasBand>& band) {
        return std::tuple(band->height < height, band.use_count(), band->lastUse);
    };
    std::shared_ptr<AtlasBand>& evicted = *std::ranges::min_element(_bands, {}, order);
    if (evicted->height < height) return nullptr;
    forget(evicted.get());
    const auto fresh = std::make_shared<AtlasBand>();
    fresh->y = evicted->y;
    fresh->height = evicted->height;
    fresh->clear();
    evicted->isEvicted = _hasEvicted = true;
    evicted = fresh;
    return fresh.get();
}

bool Atlas::grow() {
    GLint tallest = 0;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &tallest);
    // Grow by a single band, because the old and the new texture are both in memory for a moment.
    const int height = _texture.height() + bandHeight;
    if (height > tallest) return false;
    Texture larger(textureWidth, height);
    // Copy through a framebuffer, because some OpenGL ES 3.1 drivers lack glCopyImageSubData.
    unsigned surface = 0;
    glGenFramebuffers(1, &surface);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, surface);
    glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _texture.id(), 0);
    glBindTexture(GL_TEXTURE_2D, larger.id());
    glCopyTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 0, 0, textureWidth, _texture.height());
    glDeleteFramebuffers(1, &surface);
    _texture = std::move(larger);
    return true;
}
