#pragma once
#include <memory>
#include <vector>

#include "engine/draw/vertices.h"
#include "engine/math.h"

class Texture;
struct AtlasBand;

// The three parts of a picture along one side: where they begin and end, and which pixels of the texture they show
// there. Only the middle one is stretched.
struct StretchedSide {
    float at[4], pixel[4];
};

// What a Painter recorded, kept on the graphics card. It can be drawn in every frame as long as nothing changes.
class Drawing {
public:
    size_t batchCount() const { return _batches.size(); }  // draw calls

private:
    friend class Painter;

    struct Mask {
        Matrix fromScreen;
        StretchedSide across, up;
    };
    struct Batch {
        const Texture* texture;  // null: the atlas
        Rect clip;
        int mask;  // -1: none
        size_t first;  // of the indexes; the next batch begins where this one ends
    };
    Vertices _vertices;
    std::vector<Batch> _batches;
    std::vector<Mask> _masks;
    std::vector<std::shared_ptr<AtlasBand>> _held;
};
