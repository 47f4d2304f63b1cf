#pragma once
#include <unordered_map>
#include <vector>

#include "engine/draw/shader.h"
#include "engine/draw/vertices.h"
#include "engine/world/drawing/picture_store.h"
#include "engine/world/drawing/sheet.h"

class StillPicture;
class Thing;
class WorldPainter;
struct Model;

// Pictures of things that do the same again and again where they stand, like a worker who digs. Who comes back to a
// pose is drawn from its picture, which also knows how deep each pixel lies and so stands among the other things as
// they do.
class KeptPictures {
public:
    KeptPictures();

    // Sorts out before a frame which of these things `draw` will show. The others are drawn as usual, and some of them
    // get a picture for the next time.
    void choose(const std::vector<const Thing*>& things, const StillPicture& still, WorldPainter& painter,
                std::vector<const Thing*>& others);
    void drawShadows(const RenderTarget& frame);  // flat ones, once per pixel; after beginFlatShadows of the painter
    void drawThings(const RenderTarget& frame);

    void forget(const Thing& thing);
    void forget(const Sheet::Area& area);  // of the still picture: other shadows fall there

private:
    struct Picture {
        Sheet::Area area{};
        Vec2 depths{};  // its nearest and its farthest
        PictureStore::Room room{};
    };
    struct Pose {
        std::vector<Matrix> joints;
        long since = 0, lastUse = 0;  // frames
        Picture body{}, shadow{};     // the second only if it has one
    };
    // What a thing does, for as long as it stays where it is. What hangs on another may swing there.
    struct Routine {
        Matrix place;
        const Model* model = nullptr;
        float outlineWidth = 0;
        Color outlineColor;
        bool shadow = false;
        std::vector<Pose> poses{};
        size_t last = 0;  // the pose it was in
        bool fits(const Thing& thing) const;
    };
    // What the shader is told at each corner of a picture: there, and where it is kept.
    struct Corner {
        Vec2 place, pixel;
        float first, width;
        Vec2 depths;
    };
    using Corners = std::vector<std::vector<Corner>>;  // of what is shown, for each page

    bool show(const Thing& thing, const StillPicture& still, WorldPainter& painter);
    static Pose* find(Routine& routine, const Thing& thing, float tolerance);
    void note(Routine& routine, const Thing& thing);
    bool keep(Pose& pose, const Thing& thing, const StillPicture& still, WorldPainter& painter);
    template <class Draw>
    bool keep(Picture& picture, const StillPicture& still, WorldPainter& painter, Draw draw);
    void addTo(Corners& corners, const Picture& picture, Vec2 viewCorner);
    void draw(const Corners& corners, const RenderTarget& frame);
    void giveUpOld();
    bool isOld(const Pose& pose) const;

    PictureStore _store;
    std::unordered_map<const Thing*, Routine> _routines;
    RenderTarget _samples;  // a picture is drawn here first
    Shader _keep, _show;
    int _place, _ends, _frameSize;
    Vertices _square, _quads;
    Corners _things, _shadows;
    std::vector<uint32_t> _order;
    long _frame = 0;
    int _version = 0;  // of the still picture
    int _fresh = 0;    // pictures made in this frame
};
