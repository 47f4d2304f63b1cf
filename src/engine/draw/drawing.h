#pragma once
#include <memory>
#include <span>
#include <vector>

#include "engine/draw/mesh.h"
#include "engine/draw/nine_slice.h"
#include "engine/draw/pixel_region.h"
#include "engine/draw/shader.h"
#include "engine/draw/target.h"

struct AtlasBand;

// What a Painter recorded, kept on the graphics card. It can be drawn in every frame as long as nothing changes.
class Drawing {
public:
    bool isWhole() const;  // false if the atlas has dropped pictures of the drawing; then record it anew
    void letGo();          // gives up the drawing's pictures; then record it anew
    void addAll(PixelRegion& region) const;            // adds the places where the drawing shows something
    void addTexturedAreas(PixelRegion& region) const;  // adds the places with a texture of their own, which may change
    // Returns the height in pixels of the opaque strip at the lower edge of a screen of this width; nothing behind it
    // is seen.
    float solidFoot(int width) const { return _solid.width >= float(width) ? _solid.height : 0; }
    bool testsDepth = false;  // whether nearer things on the target hide the drawing; see Painter::setDepth

private:
    friend class Painter;
    friend class DrawingRenderer;

    struct Mask {
        Matrix fromScreen;
        NineSliceAxis across, up;
    };
    // Things that fade as a whole are drawn onto a layer first; the next batch then shows the layer.
    enum class Way { Direct, OntoLayer, FromLayer };
    struct Batch {
        const Texture* texture;  // null: the atlas
        Rect clip;
        int mask;      // -1: none
        size_t first;  // the batch's first index; the batch ends where the next one begins
        Way way = Way::Direct;
    };
    // Two triangles, mostly those of one picture. Pieces let a recording be compared with another, or drawn in part.
    struct Piece {
        static constexpr size_t indexes = 6;
        // Mesa's software renderer takes 1,023 indexes at a time. It draws a rectangle faster if both of its triangles
        // come together, so a draw call has no more pieces than fit in whole.
        static constexpr size_t mostAtOnce = 1023 / indexes;
        Rect area;
        size_t look;  // a hash of everything that determines how the piece looks
        friend bool operator==(const Piece&, const Piece&) = default;
    };
    static void addDifferences(std::span<const Piece> before, std::span<const Piece> now, PixelRegion& region);
    std::span<const Piece> piecesOf(size_t batch) const;

    Mesh _mesh;
    std::vector<Piece> _pieces;
    std::vector<Batch> _batches;
    std::vector<Mask> _masks;
    std::vector<std::shared_ptr<AtlasBand>> _held;
    Rect _solid;  // the largest opaque area that begins in the lower left corner
};

// Draws drawings onto a surface.
class DrawingRenderer {
public:
    DrawingRenderer();
    // Draws only within these areas, which must not overlap.
    void draw(const Drawing& drawing, const Texture& atlas, const RenderTarget& target, std::span<const Rect> areas);

private:
    struct Program {
        Shader shader;
        int screen, pictureSize, fromScreen, acrossAt, acrossTexel, upAt, upTexel;
        Program(std::string_view name, std::string_view pixelSource);
    };
    struct Part {
        Rect area;
        size_t first, count;  // which pieces of the batch to draw
    };
    size_t fillLayer(const Drawing& drawing, size_t first, const Texture& atlas, const RenderTarget& target,
                     std::span<const Rect> areas);
    void drawBatch(const Drawing& drawing, size_t index, const Texture& atlas, const RenderTarget& target,
                   std::span<const Rect> areas);
    void findParts(const Drawing& drawing, size_t batch, std::span<const Rect> areas);
    void begin(const Drawing& drawing, const Drawing::Batch& batch, const Texture& atlas, const RenderTarget& target);
    void setMask(const Drawing::Mask& mask) const;

    Program _plain, _masked;
    const Program* _program = nullptr;  // the shader in use
    RenderTarget _layer;
    std::vector<Rect> _layered;  // the places on the layer that are taken
    std::vector<Part> _parts;
};
