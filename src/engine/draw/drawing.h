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

// A recording of what a Painter drew, stored on the graphics card. It can be drawn every frame until something changes.
class Drawing {
public:
    bool isWhole() const;  // false if the atlas has evicted some of its images; then record the drawing again
    void letGo();          // empties the drawing and releases its images
    void addAll(PixelRegion& region) const;            // adds all areas that the drawing covers
    void addTexturedAreas(PixelRegion& region) const;  // adds the areas of textures outside the atlas, which may change
    // Returns the height in pixels of the opaque strip along the bottom edge of a screen of this width, or 0 if none is
    // known. Nothing behind the strip is visible.
    float solidFoot(int width) const { return _solid.width >= float(width) ? _solid.height : 0; }
    bool testsDepth = false;  // whether nearer objects hide the drawing (depth test); see Painter::setDepth

private:
    friend class Painter;
    friend class DrawingRenderer;

    struct Mask {
        Matrix fromScreen;
        NineSliceAxis across, up;
    };
    // Translucent text with an outline is first drawn onto an off-screen layer; the next batch then shows the layer.
    enum class Way { Direct, OntoLayer, FromLayer };
    struct Batch {
        const Texture* texture;  // null for the atlas or the layer
        Rect clip;
        int mask;      // index in `_masks`, or -1
        size_t first;  // the batch's first index; the batch ends where the next one begins
        Way way = Way::Direct;
    };
    // Two triangles, usually the quad of one image. Pieces make it possible to compare two recordings, and to redraw
    // only part of one.
    struct Piece {
        static constexpr size_t indexes = 6;
        // The maximum number of pieces per draw call. Mesa's software renderer processes indexes in chunks of 1,023,
        // and draws a quad faster if both of its triangles are in the same chunk.
        static constexpr size_t mostAtOnce = 1023 / indexes;
        Rect area;
        size_t look;  // a hash of the piece's vertices and render state
        friend bool operator==(const Piece&, const Piece&) = default;
    };
    static void addDifferences(std::span<const Piece> before, std::span<const Piece> now, PixelRegion& region);
    std::span<const Piece> piecesOf(size_t batch) const;

    Mesh _mesh;
    std::vector<Piece> _pieces;
    std::vector<Batch> _batches;
    std::vector<Mask> _masks;
    std::vector<std::shared_ptr<AtlasBand>> _held;
    Rect _solid;  // the largest opaque area that starts at the lower left corner
};

// Renders drawings to a render target.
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
    std::vector<Rect> _layered;  // the areas of the layer that are in use
    std::vector<Part> _parts;
};
