#pragma once
#include <memory>
#include <span>
#include <vector>

#include "engine/draw/region.h"
#include "engine/draw/shader.h"
#include "engine/draw/stretch.h"
#include "engine/draw/target.h"
#include "engine/draw/vertices.h"

struct AtlasBand;

// What a Painter recorded, kept on the graphics card. It can be drawn in every frame as long as nothing changes.
class Drawing {
public:
    bool isWhole() const;                       // else its pictures were taken, and it must be recorded anew
    void letGo();                               // of its pictures, until it is recorded anew
    void addAll(Region& region) const;          // where it shows anything
    void addOwnPictures(Region& region) const;  // where it shows what is not in the atlas, and may change at any time
    // How many rows of pixels it hides at the lower edge of a screen of this width: nothing shines through there.
    float solidFoot(int width) const { return _solid.width >= float(width) ? _solid.height : 0; }
    bool testsDepth = false;  // what is nearer on the target hides it; see Painter::setDepth

private:
    friend class Painter;
    friend class DrawingShaders;

    struct Mask {
        Matrix fromScreen;
        StretchedSide across, up;
    };
    // What is to fade as a whole is drawn on a layer first, which the next batch shows.
    enum class Way { Direct, OntoLayer, FromLayer };
    struct Batch {
        const Texture* texture;  // null: the atlas
        Rect clip;
        int mask;      // -1: none
        size_t first;  // of the indexes; the next batch begins where this one ends
        Way way = Way::Direct;
    };
    // Two triangles, mostly those of one picture. So two recordings can be compared, and a part of one be drawn.
    struct Piece {
        static constexpr size_t indexes = 6;
        // Mesa's software renderer takes 1,023 indexes at a time, and draws a rectangle faster if both of its triangles
        // come together. So no more pieces are drawn at once than it takes whole.
        static constexpr size_t mostAtOnce = 1023 / indexes;
        Rect area;
        size_t look;  // a hash of all that it shows and how
        friend bool operator==(const Piece&, const Piece&) = default;
    };
    static void addDifferences(std::span<const Piece> before, std::span<const Piece> now, Region& region);
    std::span<const Piece> piecesOf(size_t batch) const;

    Vertices _vertices;
    std::vector<Piece> _pieces;
    std::vector<Batch> _batches;
    std::vector<Mask> _masks;
    std::vector<std::shared_ptr<AtlasBand>> _held;
    Rect _solid;  // from the lower left corner on
};

// What shows drawings on the screen.
class DrawingShaders {
public:
    DrawingShaders();
    // Only in areas that don't overlap.
    void draw(const Drawing& drawing, const Texture& atlas, const RenderTarget& target, std::span<const Rect> areas);

private:
    struct Program {
        Shader shader;
        int screen, pictureSize, fromScreen, acrossAt, acrossPixel, upAt, upPixel;
        Program(std::string_view name, std::string_view pixelSource);
    };
    struct Part {
        Rect area;
        size_t first, count;  // pieces of the batch
    };
    size_t fillLayer(const Drawing& drawing, size_t first, const Texture& atlas, const RenderTarget& target,
                     std::span<const Rect> areas);
    void drawBatch(const Drawing& drawing, size_t index, const Texture& atlas, const RenderTarget& target,
                   std::span<const Rect> areas);
    void findParts(const Drawing& drawing, size_t batch, std::span<const Rect> areas);
    void begin(const Drawing& drawing, const Drawing::Batch& batch, const Texture& atlas, const RenderTarget& target);
    void setMask(const Drawing::Mask& mask) const;

    Program _plain, _masked;
    const Program* _program = nullptr;  // in use
    RenderTarget _layer;
    std::vector<Rect> _layered;  // places on it that are taken
    std::vector<Part> _parts;
};
