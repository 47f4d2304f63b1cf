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
    int copiesBeside = 0;  // copies to the left and to the right, each the mirror image of its neighbour
};

// Draws sprites and texts. Between `begin` and `end` it records into a Drawing, which `draw` then shows. Screen
// coordinates are pixels from the lower left corner; pictures and letters are made at exactly the size they need.
class Painter {
public:
    explicit Painter(SpriteLibrary& sprites);
    ~Painter();

    // Begins to record the drawing anew. `unit` is the size of a canvas unit in pixels.
    void begin(Drawing& drawing, float unit);
    void end(PixelRegion* changes = nullptr);  // adds to `changes` the areas that look different than before
    // Calls `begin`, `paint` and `end`. Pictures that `paint` shows for the first time are made together, on all cores,
    // and then `paint` is called once more: so it must always draw the same.
    template <class Paint>
    void record(Drawing& drawing, float unit, PixelRegion& changes, const Paint& paint) {
        // Up to this many missing letters are drawn right away. For more of them, it is faster to paint twice.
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
    // Makes the pictures and letters that `paint` would show, and shows nothing.
    template <class Paint>
    void prepare(float unit, const Paint& paint) {
        _prepares = true;
        prefetch(unit, paint);
        _prepares = false;
        takePictures();
    }
    // Begins to make the pictures and letters that `paint` would show. Other cores do so while the game's thread goes
    // on, until something is recorded.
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
    void makeRoom() { _atlas.makeRoom(); }  // call this before a frame; afterwards, drawings may no longer be whole
    // Whether drawings may have lost pictures since `makeRoom`, to make room for others; see Drawing::isWhole.
    bool hasEvictedPictures() const { return _atlas.hasEvictedBand(); }

    // These apply to everything that is drawn after them. `toScreen` turns the coordinates of drawn things into pixels.
    void setTransform(const Matrix& toScreen);
    void setAlpha(float alpha) { _alpha = alpha; }
    void setDepth(float depth) { _depth = depth; }  // from -1, the nearest, to 1; only for drawings that test the depth

    // Shows only what lies within an area, until the matching `pop`. Everything fades towards the area's lower and
    // upper edge, over the lengths `fadingLow` and `fadingHigh`.
    void pushClip(const Rect& area, float fadingLow = 0, float fadingHigh = 0);
    // Shows only what lies within the opaque parts of a sprite that fills the area, until the matching `pop`. Of a mask
    // around another one, only the rectangle counts.
    void pushMask(const Sprite& shape, const Rect& area);
    void pop() { _limits.pop_back(); }

    void fill(const Rect& area, const Color& color);
    void image(const Sprite& sprite, const Rect& area, const ImageStyle& style = {});
    // The texture or target must live as long as the drawing is shown. `part` is the part to show, in UV coordinates,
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
    // How things fade towards the lower and the upper edge of an area: they are invisible at `low` and `high`, and do
    // not fade between `fromLow` and `toHigh`.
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
        const Sprite* sprite;  // null for a letter
    };
    struct Making;
    bool isWanted(const AtlasKey& key) const;
    const AtlasPart& want(const AtlasKey& key, const Sprite* sprite);
    bool beginPictures();  // begins to make the wanted pictures; returns false if there are none
    void takePictures();   // waits for the pictures that are being made, and puts them into the atlas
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
    bool _collects = false;  // whether pictures that the atlas lacks are noted in `_wanted` instead of shown
    int _lettersAtOnce = 0;  // how many missing letters are still drawn right away, as long as `_wanted` is empty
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
    float _detail = 1;        // how many pixels a unit gets in a new picture
    bool _isStraight = true;  // whether nothing is turned or stretched; areas then lie on whole pixels
};
