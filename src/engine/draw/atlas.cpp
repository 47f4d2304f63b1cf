#include "engine/draw/atlas.h"

#include <algorithm>

#include "engine/draw/picture.h"

static constexpr int pageSize = 2048;
static constexpr size_t usualPages = 4;
static constexpr int whiteSize = 4;

AtlasPage::AtlasPage(int width, int height) : texture(width, height) {
    const std::vector<unsigned char> white(whiteSize * whiteSize * 4, 255);
    texture.write(0, 0, whiteSize, whiteSize, white.data());
    shelves.push_back({0, whiteSize, whiteSize});
}

// Pictures stand in rows, like books on shelves.
bool AtlasPage::reserve(int width, int height, int& x, int& y) {
    const auto fits = [&](const Shelf& shelf) {
        return shelf.height >= height && shelf.height <= height * 5 / 4 + 4 && shelf.end + width <= texture.width();
    };
    auto shelf = std::ranges::find_if(shelves, fits);
    if (shelf == shelves.end()) {
        const int top = shelves.back().y + shelves.back().height;
        if (width > texture.width() || top + height > texture.height()) return false;
        shelf = shelves.insert(shelves.end(), {top, height, 0});
    }
    x = shelf->end;
    y = shelf->y;
    shelf->end += width;
    return true;
}

Rect AtlasPage::area(int x, int y, int width, int height) const {
    const float across = 1.f / float(texture.width()), up = 1.f / float(texture.height());
    return {float(x) * across, float(y + height) * up, float(width) * across, -float(height) * up};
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
    if (part->second.page) part->second.page->lastUse = ++_uses;
    return &part->second;
}

// The pixels as they are stored: colours multiplied by their opacity, so that they blend at edges, and with one more
// row and column all around, which repeat the picture's own edge.
static std::vector<unsigned char> framed(const Picture& picture) {
    const int width = picture.width + 2, height = picture.height + 2;
    std::vector<unsigned char> pixels(size_t(width) * height * 4);
    unsigned char* to = pixels.data();
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x, to += 4) {
            const unsigned char* from =
                picture.at(std::clamp(x - 1, 0, picture.width - 1), std::clamp(y - 1, 0, picture.height - 1));
            for (int i = 0; i < 3; ++i)
                to[i] = (from[i] * from[3] + 127) / 255;
            to[3] = from[3];
        }
    }
    return pixels;
}

const AtlasPart& Atlas::add(const AtlasKey& key, const Picture& picture, Vec2 corner) {
    AtlasPart& part = _parts[key];
    part = {.width = picture.width, .height = picture.height, .corner = corner};
    if (picture.isEmpty()) return part;

    const int width = picture.width + 2, height = picture.height + 2;
    const auto hasRoom = [&](const auto& page) { return page->reserve(width, height, part.x, part.y); };
    const auto page = std::ranges::find_if(_pages, hasRoom);
    if (page != _pages.end()) {
        part.page = page->get();
    } else {
        part.page = &addPage(width, height + whiteSize);
        part.page->reserve(width, height, part.x, part.y);
    }
    part.page->lastUse = ++_uses;
    part.page->texture.write(part.x++, part.y++, width, height, framed(picture).data());
    return part;
}

AtlasPage& Atlas::anyPage() { return _pages.empty() ? addPage(0, 0) : *_pages.back(); }

AtlasPage& Atlas::addPage(int width, int height) {
    if (_pages.size() >= usualPages) giveUpPage();
    return *_pages.emplace_back(std::make_shared<AtlasPage>(std::max(pageSize, width), std::max(pageSize, height)));
}

void Atlas::giveUpPage() {
    std::shared_ptr<AtlasPage>* least = nullptr;
    for (std::shared_ptr<AtlasPage>& page : _pages)
        if (page.use_count() == 1 && (!least || page->lastUse < (*least)->lastUse)) least = &page;
    if (!least) return;
    std::erase_if(_parts, [&](const auto& entry) { return entry.second.page == least->get(); });
    _pages.erase(_pages.begin() + (least - _pages.data()));
}
