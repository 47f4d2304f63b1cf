#pragma once
#include <memory>
#include <optional>
#include <unordered_map>
#include <vector>

#include "engine/draw/picture.h"
#include "engine/draw/texture.h"
#include "engine/math/math.h"

// A picture as the atlas stores it: with clear pixels around it, and premultiplied alpha.
struct PaddedPicture {
    static constexpr int padding = 1;

    int width = 0, height = 0;  // the size without the padding
    bool isSolid = false;       // whether all pixels are opaque
    Pixels pixels;

    PaddedPicture() = default;
    PaddedPicture(const Picture& picture);
    bool isEmpty() const { return pixels.empty(); }
};

// What a part of the atlas shows: a sprite, or a glyph of a font, at one size.
struct AtlasKey {
    const void* source = nullptr;
    unsigned glyph = 0;
    unsigned short width = 0, height = 0;  // for a glyph, the size of the font and the width of the outline
    unsigned char shift = 0;
    bool isItalic = false;
    friend bool operator==(const AtlasKey&, const AtlasKey&) = default;
};

// Rows of the atlas that are emptied together. A drawing holds the bands that contain its pictures. The atlas may still
// evict a band, so call Drawing::isWhole before showing a drawing again.
struct AtlasBand : std::enable_shared_from_this<AtlasBand> {
    struct Place {
        int x, y;
    };
    int y = 0, height = 0;
    // The skyline of the filled part, in steps: from a step's `x` to the next step, the rows before `y` are taken.
    std::vector<Place> skyline;
    long lastUse = 0;
    bool isEvicted = false;

    std::optional<Place> reserve(int width, int height);  // returns nothing if the band has no room of this size
    void clear();
};

struct AtlasPart {
    AtlasBand* band = nullptr;                // null if the part shows nothing
    int x = 0, y = 0, width = 0, height = 0;  // the part's area, in pixels of the texture
    Vec2 corner;                              // the corner of a glyph, measured from its place on the base line
    bool isSolid = false;                     // whether all pixels are opaque

    // A margin to the middle of the clear pixel around the part. It smooths the edges of turned pictures.
    static constexpr float reach = 0.5f;
    // The part in pixels of the texture. Its y goes up but the rows of the texture go down, so the height is negative.
    Rect area(float margin = 0) const {
        return {float(x) - margin, float(y + height) + margin, float(width) + 2 * margin, -float(height) - 2 * margin};
    }
};

// One texture for many pictures, so that a single draw call can show them together. When the atlas is full, it empties
// a band that no drawing holds. If all bands are held, it evicts one or grows. Lost pictures are made again when
// wanted.
class Atlas {
public:
    static constexpr int widest = 2046;  // pixels; a wider picture has no room

    Atlas();
    const Texture& texture() const { return _texture; }
    static Rect white() { return {2, 2, 0, 0}; }  // a white place, for filling areas with one colour

    const AtlasPart* find(const AtlasKey& key);  // null if the atlas does not have the picture, or has lost it
    const AtlasPart& add(const AtlasKey& key, const PaddedPicture& picture, Vec2 corner = {});
    void makeRoom();                                    // call this before each frame
    bool hasEvictedBand() const { return !_mayEvict; }  // whether a held band was evicted since makeRoom

private:
    struct Hash {
        size_t operator()(const AtlasKey& key) const;
    };
    void forget(const AtlasBand* band);
    AtlasBand* addBand(int height);
    AtlasBand* reuseBand(int height);
    AtlasBand* evictBand(int height);
    bool grow();

    Texture _texture;
    int _used;  // how many rows are in use, from the first one on
    std::unordered_map<AtlasKey, AtlasPart, Hash> _parts;
    std::vector<std::shared_ptr<AtlasBand>> _bands;
    long _uses = 0;
    long _added = 0;  // pixels of the pictures that were added since a held band was evicted
    bool _hasEvicted = false;
    bool _mayEvict = true;  // whether a held band may be evicted for a new picture: once after each makeRoom
};
