#pragma once
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/draw/shader.h"
#include "engine/draw/target.h"
#include "engine/draw/vertices.h"
#include "engine/world/drawing/picture_store.h"
#include "engine/world/drawing/sheet.h"

class Region;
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
    // For the same things in another still picture: it knows their poses, and has yet to draw them.
    KeptPictures(const KeptPictures& other, const StillPicture& still);

    // Sorts out before a frame which of these things have a picture as they stand now. The others are drawn as usual,
    // and some of them get one for the next time; `frame`, which has several samples, is used for that.
    void choose(const std::vector<const Thing*>& things, const StillPicture& still, WorldPainter& painter,
                const RenderTarget& frame, std::vector<const Thing*>& others);
    // Where the frame is not as `choose` has left it the last time, or all that is shown.
    enum class Which { Changed, All };
    void addAreas(Which which, const StillPicture& still, Region& region) const;

    void select(const StillPicture& still, const Region& region);  // what is to be drawn
    void drawShadows(const RenderTarget& frame);  // flat ones, once per pixel; after beginFlatShadows of the painter
    void drawThings(const RenderTarget& frame);

    const PictureStore& store() const { return _store; }

    void forget(const Thing& thing);
    void forget(const Sheet::Area& area);  // of the still picture: other shadows fall there

private:
    struct Picture {
        Sheet::Area area{};
        Vec2 depths{};  // its nearest and its farthest; of a shadow, how hazy it is there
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
    // A picture in the frame, or a contact patch, which has none.
    struct Shown {
        int place;  // in the store
        Sheet::Area area;
        const Picture* picture = nullptr;
        bool isShadow = false;
        static bool comesFirst(const Shown& a, const Shown& b);
    };
    // What the shader is told at each corner of a picture: where that is shown, and where it is kept.
    struct Corner {
        Vec2 place, pixel;
        float first, width;
        Vec2 depths;
        float page;
    };
    using Corners = std::vector<Corner>;  // of what is shown

    // A picture that is being made, and where it is drawn on the frame.
    struct Sketch {
        Picture& picture;
        const Thing& thing;
        bool isShadow;
        int x, y;
        int print;  // its first pixel on `_prints`
    };

    // Shaders that put a picture into the store, and show it.
    struct Keeper {
        Shader shader;
        int place, from, ends;
        Keeper(const char* name, const char* pixel);
    };
    struct Shower {
        Shader shader;
        int frameSize, shade;
        Shower(const char* name, const char* pixel);
    };
    struct Tools;

    bool show(const Thing& thing, const StillPicture& still);
    static Pose* find(Routine& routine, const Thing& thing, float tolerance);
    void note(Routine& routine, const Thing& thing);
    static void findArea(const Model& model, const std::vector<Matrix>& joints, const Matrix& toPixels, float margin,
                         Picture& picture);
    bool sketch(Pose& pose, const Thing& thing, const StillPicture& still);
    bool sketch(Picture& picture, const Thing& thing, bool isShadow, const StillPicture& still);
    void draw(const Sketch& sketch, const StillPicture& still, WorldPainter& painter, const RenderTarget& frame);
    void keepSketches(const StillPicture& still, WorldPainter& painter, const RenderTarget& frame);
    void addTo(Corners& corners, const Shown& shown, Vec2 viewCorner);
    void draw(const Corners& corners, Shower Tools::* shower, const RenderTarget& frame);
    void giveUpOld();
    bool isOld(const Pose& pose) const;

    PictureStore _store;
    RenderTarget _prints;  // as wide as a page: here new pictures are joined before the store takes them
    std::unordered_map<const Thing*, Routine> _routines;
    std::shared_ptr<const Tools> _tools;  // none: the driver can't show them, and all things are drawn as usual
    Vertices _quads;
    Corners _things, _shadows;
    Color _shade;
    std::vector<Shown> _shown, _shownBefore;  // sorted
    std::vector<uint32_t> _order;
    long _frame = 0;
    int _version = 0;  // of the still picture
    std::vector<Sketch> _sketches;
    int _sketchLeft = 0, _sketchTop = 0, _nextRow = 0, _nextPrint = 0;  // where there is room for the next one
};
