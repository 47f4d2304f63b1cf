#pragma once
#include "engine/draw/atlas.h"
#include "engine/draw/color8.h"
#include "engine/draw/drawing.h"
#include "engine/draw/image_fill.h"

class RenderTarget;
class Sprites;
class TextLayout;
struct GlyphLook;
struct Sprite;
struct TextCharacter;

struct ImageStyle {
    Color color;
    ImageFill fill = ImageFill::Whole;
    float amount = 1;
    int copiesBeside = 0;  // to the left and to the right, each the mirror image of the one before
};

// Draws sprites and texts. Between `begin` and `end` it records into a Drawing, which `draw` then shows. Screen
// coordinates are pixels from the lower left corner; pictures and letters are made at exactly the size they need.
class Painter {
public:
    explicit Painter(Sprites& sprites);
    ~Painter();

    // Replaces what the drawing holds. `unit` is the size of a canvas unit in pixels.
    void begin(Drawing& drawing, float unit);
    void end(Region* changes = nullptr);  // adds where the drawing looks different than before
    // Calls `begin`, `paint` and `end`. Pictures that `paint` shows for the first time are made together, on all cores,
    // and it is then called once more: so it must always draw the same.
    template <class Paint>
    void record(Drawing& drawing, float unit, Region& changes, const Paint& paint) {
        static constexpr int few = 10;  // letters; to paint once more takes as long as to draw them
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
        foresee(unit, paint);
        _prepares = false;
        takePictures();
    }
    // Begins to make them: other cores do so while the game's thread goes on, until something is recorded.
    template <class Paint>
    void foresee(float unit, const Paint& paint) {
        _lettersAtOnce = 0;
        _collects = true;
        begin(_unseen, unit);
        paint();
        _collects = false;
        _unseen.letGo();
        beginPictures();
    }
    bool prepares() const { return _prepares; }  // `paint` is then to draw also what is too clear to be seen
    void draw(const Drawing& drawing, const RenderTarget& target);
    // Only in some areas, which don't overlap.
    void draw(const Drawing& drawing, const RenderTarget& target, std::span<const Rect> areas);
    void makeRoom() { _atlas.makeRoom(); }  // before a frame; afterwards, drawings may no longer be whole
    // Whether what was recorded since then has taken pictures from drawings, so that they are no longer whole.
    bool tookPictures() const { return _atlas.tookBand(); }

    // For all that follows: from the coordinates it is given in to pixels, and its opacity.
    void setTransform(const Matrix& toScreen);
    void setAlpha(float alpha) { _alpha = alpha; }
    void setDepth(float depth) { _depth = depth; }  // from -1, the nearest, to 1; for a drawing that tests it

    // Until the matching `pop`, only what lies in an area is shown, or only where a sprite that fills it is opaque.
    // Of masks within masks, the innermost has a shape and the others count as rectangles. What is in an
    // area can fade over some length towards its lower and its upper edge.
    void pushClip(const Rect& area, float fadingLow = 0, float fadingHigh = 0);
    void pushMask(const Sprite& shape, const Rect& area);
    void pop() { _limits.pop_back(); }

    void fill(const Rect& area, const Color& color);
    void image(const Sprite& sprite, const Rect& area, const ImageStyle& style = {});
    // The owner keeps these at least as long as the drawing is shown. `part` counts in shares of the picture, with y
    // up.
    void image(const Texture& texture, const Rect& area, const Color& color = {}, const Rect& part = {0, 0, 1, 1});
    void image(const RenderTarget& picture, const Rect& area, const Color& color = {}, const Rect& part = {0, 0, 1, 1});
    void text(const TextLayout& text, Vec2 corner);

private:
    struct Vertex {
        Vec3 at;
        Vec2 pixel;
        Color8 color;
    };
    // How an area fades towards its lower and its upper edge: what lies at `low` or `high` is clear, and between
    // `fromLow` and `toHigh` nothing is.
    struct Haze {
        float low = -1e5f, fromLow = low, toHigh = 1e5f, high = toHigh;
        float at(float y) const;  // how much is left of what lies there
        bool touches(float from, float to) const { return from < fromLow || to > toHigh; }
    };
    struct Limits {
        Rect clip{0, 0, 1e5f, 1e5f};
        int mask = -1;
        Haze haze;
    };
    struct Wanted {
        AtlasKey key;
        const Sprite* sprite;  // null: a letter
    };
    struct Making;
    bool isWanted(const AtlasKey& key) const;
    const AtlasPart& want(const AtlasKey& key, const Sprite* sprite);
    bool beginPictures();  // to make those that are wanted; false if there are none
    void takePictures();   // waits until they are made
    Vec2 toPixels(Vec2 point) const;
    Rect onPixels(const Rect& area) const;
    Rect onPixels(const Rect& area, int width, int height) const;
    const AtlasPart& partOf(const Sprite& sprite, const Rect& area);
    const AtlasPart& partOf(const TextCharacter& character, const GlyphLook& look);
    void spread(const Sprite& sprite, const AtlasPart& part, const Rect& area, StretchedSide& across,
                StretchedSide& up) const;
    void pie(const StretchedSide& across, const StretchedSide& up, float amount, Color8 color);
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
    void add(Vec2 place, Vec2 pixel, Color8 color);
    void quad(const Vec2 (&corners)[4], const Rect& pixels, const Color8* colors);
    void fadeQuad(uint32_t first);
    void quad(const Rect& area, const Rect& pixels, Color8 color);

    Sprites& _sprites;
    Atlas _atlas;
    DrawingShaders _shaders;

    std::vector<Wanted> _wanted;
    std::vector<std::unique_ptr<Making>> _making;
    bool _collects = false;  // what is not there is noted, and not shown
    int _lettersAtOnce = 0;  // so many letters are drawn at once all the same, as long as nothing is noted
    bool _prepares = false;
    AtlasPart _notThere;
    Drawing _unseen;

    // While recording.
    Drawing* _drawing = nullptr;
    std::vector<Vertex> _vertices;
    std::vector<uint32_t> _indexes;
    std::vector<Drawing::Piece> _pieces;
    std::vector<std::shared_ptr<AtlasBand>> _heldBefore;
    std::vector<Limits> _limits;
    Matrix _toScreen;
    float _unit = 1, _alpha = 1, _depth = 0;
    Drawing::Way _way = Drawing::Way::Direct;
    float _detail = 1;        // pixels for a unit of what is made now
    bool _isStraight = true;  // neither turned nor stretched: everything is set on whole pixels
};
