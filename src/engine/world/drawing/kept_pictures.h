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

// Keeps pictures of things that repeat their movements where they stand, like a worker who digs. When a thing comes
// back to a pose, it is drawn from the picture of that pose. The picture also stores how deep each pixel lies, so it
// can stand among the other things as the thing itself would.
class KeptPictures {
public:
    KeptPictures();
    // Takes over the poses from `other` for another still picture; the pictures themselves are made anew later.
    KeptPictures(const KeptPictures& other, const StillPicture& still);

    // Finds out before a frame which of these things can be shown by a picture of their present pose. Some of the
    // missing pictures are made at once, on `frame`, which has several samples. The remaining things go to `others`, to
    // be drawn as usual.
    void choose(const std::vector<const Thing*>& things, const StillPicture& still, WorldPainter& painter,
                const RenderTarget& frame, std::vector<const Thing*>& others);
    // Which areas `addAreas` adds: those where the last `choose` has changed what is shown, or all that show kept
    // pictures.
    enum class Which { Changed, All };
    void addAreas(Which which, const StillPicture& still, Region& region) const;

    void select(const StillPicture& still, const Region& region);  // chooses what drawShadows and drawThings draw
    void drawShadows(const RenderTarget& frame);  // draws the flat shadows; call the painter's beginFlatShadows first
    void drawThings(const RenderTarget& frame);

    const PictureStore& store() const { return _store; }

    void forget(const Thing& thing);
    void forget(const Sheet::Area& area);  // drops the pictures there, as still things or their shadows have changed

private:
    struct Picture {
        Sheet::Area area{};
        Vec2 depths{};  // depths of the thing's nearest and farthest point; for a shadow, x is how hazy it is there
        PictureStore::Room room{};
    };
    struct Pose {
        std::vector<Matrix> joints;
        long since = 0, lastUse = 0;  // the frames in which the thing took this pose, and had it last
        Picture body{}, shadow{};     // `shadow` is used only if the thing has one
    };
    // The poses of a thing while it stays where it is. A thing that hangs on another one may swing a little.
    struct Routine {
        Matrix place;
        const Model* model = nullptr;
        float outlineWidth = 0;
        Color outlineColor;
        bool shadow = false;
        std::vector<Pose> poses{};
        size_t last = 0;  // where `find` begins to search; may lie beyond the list
        bool fits(const Thing& thing) const;
    };
    // A kept picture that the frame shows, or the soft dark patch below a thing. For a patch, `picture` is null.
    struct Shown {
        int place;  // the picture's place in the store; -1 for a patch
        Sheet::Area area;
        const Picture* picture = nullptr;
        bool isShadow = false;
        static bool comesFirst(const Shown& a, const Shown& b);
    };
    // What the shader is told at each corner of a picture: where the corner is shown, and where the picture is kept.
    struct Corner {
        Vec2 place, pixel;
        float first, width;
        Vec2 depths;
        float page;
    };
    using Corners = std::vector<Corner>;  // four for each picture that is shown

    // A picture that is being made, and where it is drawn on the frame.
    struct Sketch {
        Picture& picture;
        const Thing& thing;
        bool isShadow;
        int x, y;
        int print;  // the sketch's first pixel on `_prints`
    };

    // The shaders: a Keeper puts a picture into the store, and a Shower shows it.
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
    RenderTarget _prints;  // as wide as a page: the samples of new pictures are joined here before the store takes them
    std::unordered_map<const Thing*, Routine> _routines;
    // Null if the driver cannot show kept pictures; then all things are drawn as usual.
    std::shared_ptr<const Tools> _tools;
    Vertices _quads;
    Corners _things, _shadows;
    Color _shade;
    std::vector<Shown> _shown, _shownBefore;  // both sorted by `comesFirst`
    std::vector<uint32_t> _order;
    long _frame = 0;
    int _version = 0;  // the version of the still picture
    std::vector<Sketch> _sketches;
    int _sketchLeft = 0, _sketchTop = 0, _nextRow = 0, _nextPrint = 0;  // the next sketch's place, also on `_prints`
};
