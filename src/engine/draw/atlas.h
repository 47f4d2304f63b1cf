#pragma once
#include <memory>
#include <optional>
#include <unordered_map>
#include <vector>

#include "engine/draw/picture.h"
#include "engine/draw/texture.h"
#include "engine/math/math.h"

// A picture as the atlas stores it: with clear pixels around it, and colours multiplied by their opacity, so that they
// blend.
struct FramedPicture {
    static constexpr int frame = 1;

    int width = 0, height = 0;  // without the frame
    bool isSolid = false;       // nothing shines through
    Pixels pixels;

    FramedPicture() = default;
    FramedPicture(const Picture& picture);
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

// Rows of the atlas that are given up together. Whoever shows something of them holds them, and asks before each frame
// whether they were taken from it all the same.
struct AtlasBand : std::enable_shared_from_this<AtlasBand> {
    struct Place {
        int x, y;
    };
    int y = 0, height = 0;
    std::vector<Place> outline;  // steps along what is taken, seen from the free side; each reaches to the next
    long lastUse = 0;
    bool isTaken = false;

    std::optional<Place> reserve(int width, int height);  // nothing where it has no such room
    void clear();
};

struct AtlasPart {
    AtlasBand* band = nullptr;                // null: there is nothing to be seen
    int x = 0, y = 0, width = 0, height = 0;  // pixels of the texture
    Vec2 corner;                              // of a glyph, seen from its place on the base line
    bool isSolid = false;                     // nothing shines through

    // There is one clear pixel around it, which smooths the edges of what is turned. So a margin may reach to the
    // middle of that pixel; further out, the next picture of the atlas would be blended in.
    static constexpr float reach = 0.5f;
    // With y up.
    Rect area(float margin = 0) const {
        return {float(x) - margin, float(y + height) + margin, float(width) + 2 * margin, -float(height) - 2 * margin};
    }
};

// One texture for all small pictures, so that a single draw call shows many of them. It grows; and when it is large,
// the band that was least needed of those that nobody holds is used anew. Its pictures are then made again if wanted.
class Atlas {
public:
    Atlas();
    const Texture& texture() const { return _texture; }
    static Rect white() { return {2, 2, 0, 0}; }  // a white place, for areas of one colour

    const AtlasPart* find(const AtlasKey& key);  // null: not there, or not any more
    const AtlasPart& add(const AtlasKey& key, const FramedPicture& picture, Vec2 corner = {});
    void makeRoom();                             // before a frame
    bool tookBand() const { return !_mayTake; }  // whether a new picture has needed a held one since then

private:
    struct Hash {
        size_t operator()(const AtlasKey& key) const;
    };
    void forget(const AtlasBand* band);
    AtlasBand* addBand(int height);
    AtlasBand* reuseBand(int height);
    AtlasBand* takeBand(int height);
    bool grow();

    Texture _texture;
    int _used;  // rows that belong to a band
    std::unordered_map<AtlasKey, AtlasPart, Hash> _parts;
    std::vector<std::shared_ptr<AtlasBand>> _bands;
    long _uses = 0;
    long _added = 0;  // pixels since a band was taken from those who held it
    bool _hasTaken = false;
    bool _mayTake = true;  // once in a frame
};
