#pragma once
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/draw/mesh.h"
#include "engine/draw/shader.h"
#include "engine/draw/target.h"
#include "engine/world/drawing/impostor_atlas.h"
#include "engine/world/drawing/scrolling_surface.h"

class PixelRegion;
class StaticWorldCache;
class Thing;
class WorldPainter;
struct Model;

// Keeps impostors of things that repeat their movements where they stand, like a worker who digs. When a thing comes
// back to a pose, the impostor of that pose is drawn in its place. It also stores how deep each pixel lies, so it can
// stand among the other things as the thing itself would.
class ImpostorCache {
public:
    ImpostorCache();
    // Takes over the poses from `other` for another static cache; the impostors themselves are made anew later.
    ImpostorCache(const ImpostorCache& other, const StaticWorldCache& staticCache);

    // Finds out before a frame which of these things can be shown by an impostor of their present pose. Some of the
    // missing impostors are made at once, on `frame`, which has several samples. The remaining things go to `others`,
    // to be drawn as usual.
    void choose(const std::vector<const Thing*>& things, const StaticWorldCache& staticCache, WorldPainter& painter,
                const RenderTarget& frame, std::vector<const Thing*>& others);
    // Which areas `addAreas` adds: those where the last `choose` has changed what is shown, or all with impostors.
    enum class Which { Changed, All };
    void addAreas(Which which, const StaticWorldCache& staticCache, PixelRegion& region) const;

    // Chooses what drawShadows and drawThings draw.
    void select(const StaticWorldCache& staticCache, const PixelRegion& region);
    void drawShadows(const RenderTarget& frame);  // draws the flat shadows; call the painter's beginFlatShadows first
    void drawThings(const RenderTarget& frame);

    const ImpostorAtlas& atlas() const { return _atlas; }

    void forget(const Thing& thing);
    void forget(const ScrollingSurface::Area& area);  // for when still things or their shadows have changed there

private:
    struct Impostor {
        ScrollingSurface::Area area{};
        Vec2 depths{};  // depths of the thing's nearest and farthest point; for a shadow, x is how hazy it is there
        ImpostorAtlas::Room room{};
    };
    struct Pose {
        std::vector<Matrix> joints;
        long since = 0, lastUse = 0;  // the frames in which the thing took this pose, and had it last
        Impostor body{}, shadow{};    // `shadow` is used only if the thing has one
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
    // An impostor that the frame shows or, if `impostor` is null, the contact shadow of a thing.
    struct Shown {
        int place;  // the impostor's place in the atlas; -1 for a contact shadow
        ScrollingSurface::Area area;
        const Impostor* impostor = nullptr;
        bool isShadow = false;
        static bool comesFirst(const Shown& a, const Shown& b);
    };
    // What the shader is told at each corner of an impostor: where the corner is shown, and where the atlas has it.
    struct Corner {
        Vec2 place, pixel;
        float first, width;
        Vec2 depths;
        float page;
    };
    using Corners = std::vector<Corner>;  // four for each impostor that is shown

    // An impostor that is being made, and where it is drawn on the frame.
    struct Sketch {
        Impostor& impostor;
        const Thing& thing;
        bool isShadow;
        int x, y;
        int print;  // the sketch's first pixel on `_prints`
    };

    // The shaders that put an impostor into the atlas, and those that draw it from there.
    struct StoreProgram {
        Shader shader;
        int place, from, ends;
        StoreProgram(const char* name, const char* pixel);
    };
    struct DrawProgram {
        Shader shader;
        int frameSize, shade;
        DrawProgram(const char* name, const char* pixel);
    };
    struct Tools;

    bool show(const Thing& thing, const StaticWorldCache& staticCache);
    static Pose* find(Routine& routine, const Thing& thing, float tolerance);
    void note(Routine& routine, const Thing& thing);
    static void findArea(const Model& model, const std::vector<Matrix>& joints, const Matrix& toPixels, float margin,
                         Impostor& impostor);
    bool sketch(Pose& pose, const Thing& thing, const StaticWorldCache& staticCache);
    bool sketch(Impostor& impostor, const Thing& thing, bool isShadow, const StaticWorldCache& staticCache);
    void draw(const Sketch& sketch, const StaticWorldCache& staticCache, WorldPainter& painter,
              const RenderTarget& frame);
    void storeSketches(const StaticWorldCache& staticCache, WorldPainter& painter, const RenderTarget& frame);
    void addTo(Corners& corners, const Shown& shown, Vec2 viewCorner);
    void draw(const Corners& corners, DrawProgram Tools::* which, const RenderTarget& frame);
    void giveUpOld();
    bool isOld(const Pose& pose) const;

    ImpostorAtlas _atlas;
    RenderTarget _prints;  // as wide as a page: new impostors are resolved here before the atlas takes them
    std::unordered_map<const Thing*, Routine> _routines;
    // Null if the driver cannot show impostors; then all things are drawn as usual.
    std::shared_ptr<const Tools> _tools;
    Mesh _quads;
    Corners _things, _shadows;
    Color _shade;
    std::vector<Shown> _shown, _shownBefore;  // both sorted by `comesFirst`
    std::vector<uint32_t> _order;
    long _frameNumber = 0;
    int _version = 0;  // the version of the static cache
    std::vector<Sketch> _sketches;
    int _sketchLeft = 0, _sketchTop = 0, _nextRow = 0, _nextPrint = 0;  // the next sketch's place, also on `_prints`
};
