#pragma once
#include "engine/draw/atlas.h"
#include "engine/draw/color8.h"
#include "engine/draw/drawing.h"
#include "engine/draw/image_fill.h"

class RenderTarget;
class SpriteLibrary;
class TextLayout;
struct GlyphLook;
struct Sprite;
struct TextCharacter;

struct ImageStyle {
    Color color;
    ImageFill fill = ImageFill::Whole;
    float amount = 1;
    int copiesBeside = 0;  // number of copies on each side, each the mirror image of its neighbour
};

// Draws sprites and text. Between `begin` and `end`, it records into a Drawing, which `draw` then shows. Screen
// coordinates are in pixels from the lower left corner. Vector sprites and glyphs are rasterised for the size at which
// they are shown.
class Painter {
public:
    explicit Painter(SpriteLibrary& sprites);
    ~Painter();

    // Starts recording the drawing from scratch. `unit` is the size of a canvas unit in pixels.
    void begin(Drawing& drawing, float unit);
    void end(PixelRegion* changes = nullptr);  // adds the areas that differ from the previous recording to `changes`
    // Calls `begin`, `paint` and `end`. If images are missing from the atlas, they may be created in parallel, and
    // `paint` is then called again, so it must draw the same thing each time.
    template <class Paint>
    void record(Drawing& drawing, float unit, PixelRegion& changes, const Paint& paint) {
        // Up to this many missing glyphs are rasterised immediately. For more, it is faster to paint twice.
        static constexpr int few = 10;
        takePictures();
        _lettersAtOnce = few;
        _collects = true;
        begin(drawing, unit);
        paint();
        _collects = false;
        if (beginPictures()) {
            takePictures();
            begin(drawing, unit);
            paint();
        }
        end(&changes);
    }
    // Creates the images and glyphs that `paint` needs, without showing anything.
    template <class Paint>
    void prepare(float unit, const Paint& paint) {
        _prepares = true;
        prefetch(unit, paint);
        _prepares = false;
        takePictures();
    }
    // Starts creating the images and glyphs for `paint` on other threads. The next `record` or `prepare` waits for
    // them.
    template <class Paint>
    void prefetch(float unit, const Paint& paint) {
        _lettersAtOnce = 0;
        _collects = true;
        begin(_unseen, unit);
        paint();
        _collects = false;
        _unseen.letGo();
        beginPictures();
    }
    bool prepares() const { return _prepares; }  // if true, `paint` must also draw fully transparent groups
    void draw(const Drawing& drawing, const RenderTarget& target);
    // Draws only within some areas, which must not overlap.
    void draw(const Drawing& drawing, const RenderTarget& target, std::span<const Rect> areas);
    // Call this before each frame. It may evict images from the atlas, so check Drawing::isWhole afterwards.
    void makeRoom() { _atlas.makeRoom(); }
    // Returns whether drawings may have lost images since `makeRoom`. If so, check Drawing::isWhole again.
    bool hasEvictedPictures() const { return _atlas.hasEvictedBand(); }

    // These functions affect everything that is drawn after them. `toScreen` transforms drawing coordinates to pixels.
    void setTransform(const Matrix& toScreen);
    void setAlpha(float alpha) { _alpha = alpha; }
    // Sets the depth, from -1 (nearest) to 1 (farthest). It only matters if Drawing::testsDepth is set.
    void setDepth(float depth) { _depth = depth; }

    // Clips everything to an area until the matching `pop`. The content fades out towards the bottom and top edges of
    // the area, over the lengths `fadingLow` and `fadingHigh`.
    void pushClip(const Rect& area, float fadingLow = 0, float fadingHigh = 0);
    // Masks everything with the alpha of a sprite that fills the area, until the matching `pop`. If masks are nested,
    // the outer one only clips to its rectangle.
    void pushMask(const Sprite& shape, const Rect& area);
    void pop() { _limits.pop_back(); }

    void fill(const Rect& area, const Color& color);
    void image(const Sprite& sprite, const Rect& area, const ImageStyle& style = {});
    // The texture or target must exist as long as the drawing is shown. `part` is the part to show, in UV coordinates
    // with y up.
    void image(const Texture& texture, const Rect& area, const Color& color = {}, const Rect& part = {0, 0, 1, 1});
    void image(const RenderTarget& picture, const Rect& area, const Color& color = {}, const Rect& part = {0, 0, 1, 1});
    void text(const TextLayout& text, Vec2 corner);

private:
    struct Vertex {
        Vec3 at;
        Vec2 texel;
        Color8 color;
    };
    // A fade-out towards the bottom and top edges of an area. Opacity is 0 at `low` and `high`, and unchanged between
    // `fromLow` and `toHigh`.
    struct EdgeFade {
        float low = -1e5f, fromLow = low, toHigh = 1e5f, high = toHigh;
        float at(float y) const;  // the opacity at this height
        bool touches(float from, float to) const { return from < fromLow || to > toHigh; }
    };
    struct Limits {
        Rect clip{0, 0, 1e5f, 1e5f};
        int mask = -1;
        EdgeFade edgeFade;
    };
    struct Wanted {
        AtlasKey key;
        const Sprite* sprite;  // null for a glyph
    };
    struct Making;
    bool isWanted(const AtlasKey& key) const;
    const AtlasPart& want(const AtlasKey& key, const Sprite* sprite);
    bool beginPictures();  // starts creating the wanted images; returns false if there are none
    void takePictures();   // waits for the images in progress, and adds them to the atlas
    Vec2 toPixels(Vec2 point) const;
    Rect snapToPixels(const Rect& area) const;
    Rect snapToPixels(const Rect& area, int width, int height) const;
    const AtlasPart& partOf(const Sprite& sprite, const Rect& area);
    const AtlasPart& partOf(const TextCharacter& character, const GlyphLook& look);
    void spread(const Sprite& sprite, const AtlasPart& part, const Rect& area, NineSliceAxis& across,
                NineSliceAxis& up) const;
    void pie(const NineSliceAxis& across, const NineSliceAxis& up, float amount, Color8 color);
    void letters(const TextLayout& text, Vec2 corner);
    void showLayer(size_t firstVertex, float alpha);
    void glyph(const TextCharacter& character, Vec2 corner, float size, float outline, const Color8* colors);
    Vec2 carried(const TextCharacter& character, Vec2 corner, Vec2 point) const;
    void picture(const TextCharacter& character, Vec2 corner);
    void noteSolid(const Rect& place);
    void cutIntoPieces();
    Drawing::Piece pieceAt(size_t firstIndex) const;
    void hold(const AtlasPart& part);
    void use(const Texture* texture);
    void add(Vec2 place, Vec2 texel, Color8 color);
    void quad(const Vec2 (&corners)[4], const Rect& texels, const Color8* colors);
    void fadeQuad(uint32_t first);
    void quad(const Rect& area, const Rect& texels, Color8 color);

    SpriteLibrary& _sprites;
    Atlas _atlas;
    DrawingRenderer _renderer;

    std::vector<Wanted> _wanted;
    std::vector<std::unique_ptr<Making>> _making;
    bool _collects = false;  // whether missing images are collected in `_wanted` instead of created immediately
    int _lettersAtOnce = 0;  // how many missing glyphs may still be rasterised immediately, while `_wanted` is empty
    bool _prepares = false;
    AtlasPart _notThere;
    Drawing _unseen;

    // These are used while recording.
    Drawing* _drawing = nullptr;
    std::vector<Vertex> _vertices;
    std::vector<uint32_t> _indexes;
    std::vector<Drawing::Piece> _pieces;
    std::vector<std::shared_ptr<AtlasBand>> _heldBefore;
    std::vector<Limits> _limits;
    Matrix _toScreen;
    float _unit = 1, _alpha = 1, _depth = 0;
    Drawing::Way _way = Drawing::Way::Direct;
    float _detail = 1;        // resolution of new images, in pixels per unit
    bool _isStraight = true;  // whether nothing is rotated or scaled; areas are then snapped to whole pixels
};
