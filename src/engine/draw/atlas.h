#pragma once
#include <memory>
#include <optional>
#include <unordered_map>
#include <vector>

#include "engine/draw/picture.h"
#include "engine/draw/texture.h"
#include "engine/math/math.h"

// An image as the atlas stores it: with premultiplied alpha and a border of transparent pixels.
struct PaddedPicture {
    static constexpr int padding = 1;

    int width = 0, height = 0;  // the size without the padding
    bool isSolid = false;       // whether all pixels are opaque
    Pixels pixels;

    PaddedPicture() = default;
    PaddedPicture(const Picture& picture);
    bool isEmpty() const { return pixels.empty(); }
};

// Identifies an image in the atlas: a sprite or a font's glyph, at a certain size.
struct AtlasKey {
    const void* source = nullptr;
    unsigned glyph = 0;
    // A sprite's size in pixels. For a glyph: the font size in 1/4 pixels, and the outline width in 1/8 pixels.
    unsigned short width = 0, height = 0;
    unsigned char shift = 0;
    bool isItalic = false;
    friend bool operator==(const AtlasKey&, const AtlasKey&) = default;
};

// A horizontal band of the atlas, which is emptied as a whole. A drawing holds the bands that contain its images. The
// atlas may still evict a held band, so check Drawing::isWhole before showing a drawing again.
struct AtlasBand : std::enable_shared_from_this<AtlasBand> {
    struct Place {
        int x, y;
    };
    int y = 0, height = 0;
    // The skyline of the used area: from each step's `x` to that of the next step, `y` is the first free row.
    std::vector<Place> skyline;
    long lastUse = 0;
    bool isEvicted = false;

    std::optional<Place> reserve(int width, int height);  // returns nullopt if the image does not fit
    void clear();
};

struct AtlasPart {
    AtlasBand* band = nullptr;                // null if there is nothing to show
    int x = 0, y = 0, width = 0, height = 0;  // the part's area, in pixels of the texture
    Vec2 corner;                              // a glyph's lower left corner, relative to its origin on the baseline
    bool isSolid = false;                     // whether all pixels are opaque

    // A margin of half the transparent border, in texels. It smooths the edges of rotated or scaled images.
    static constexpr float reach = 0.5f;
    // Returns the part's area in texels. The height is negative, because y points up but the texture's rows go down.
    Rect area(float margin = 0) const {
        return {float(x) - margin, float(y + height) + margin, float(width) + 2 * margin, -float(height) - 2 * margin};
    }
};

// A texture atlas: many images in one texture, so that a single draw call can show them together. When the atlas is
// full, it empties a band that no drawing holds. If all bands are held, it evicts one or grows. Evicted images are
// recreated on demand.
class Atlas {
public:
    static constexpr int widest = 2046;  // pixels; wider images do not fit

    Atlas();
    const Texture& texture() const { return _texture; }
    static Rect white() { return {2, 2, 0, 0}; }  // a point in a white area, for filling shapes with one colour

    const AtlasPart* find(const AtlasKey& key);  // returns null if the image was never added or has been removed
    const AtlasPart& add(const AtlasKey& key, const PaddedPicture& picture, Vec2 corner = {});
    void makeRoom();                                    // call this before each frame
    bool hasEvictedBand() const { return !_mayEvict; }  // whether a held band may have been evicted since makeRoom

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
    int _used;  // number of rows in use, counted from row 0
    std::unordered_map<AtlasKey, AtlasPart, Hash> _parts;
    std::vector<std::shared_ptr<AtlasBand>> _bands;
    long _uses = 0;
    long _added = 0;  // number of pixels added after the frame that last evicted a held band
    bool _hasEvicted = false;
    bool _mayEvict = true;  // whether `add` may still evict a held band; each makeRoom allows this once
};
