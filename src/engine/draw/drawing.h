#pragma once
#include <memory>
#include <vector>

#include "engine/draw/shader.h"
#include "engine/draw/stretch.h"
#include "engine/draw/target.h"
#include "engine/draw/vertices.h"

struct AtlasBand;

// What a Painter recorded, kept on the graphics card. It can be drawn in every frame as long as nothing changes.
class Drawing {
public:
    size_t batchCount() const { return _batches.size(); }  // draw calls
    bool isWhole() const;                                  // else its pictures were taken, and it must be recorded anew
    void letGo() { _held.clear(); }                        // of its pictures, until it is recorded anew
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
    Vertices _vertices;
    std::vector<Batch> _batches;
    std::vector<Mask> _masks;
    std::vector<std::shared_ptr<AtlasBand>> _held;
};

// What shows drawings on the screen.
class DrawingShaders {
public:
    DrawingShaders();
    void draw(const Drawing& drawing, const Texture& atlas, const RenderTarget& target);

private:
    struct Program {
        Shader shader;
        int screen, pictureSize, fromScreen, acrossAt, acrossPixel, upAt, upPixel;
        Program(std::string_view name, std::string_view pixelSource);
    };
    void setMask(const Drawing::Mask& mask) const;

    Program _plain, _masked;
    RenderTarget _layer;
};
