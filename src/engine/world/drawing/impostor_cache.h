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

// Caches impostors: images that are drawn instead of models. They are used for things that repeat a motion in place,
// such as a digging worker. When a thing returns to a pose, the impostor of that pose is drawn. Impostors store a depth
// for each pixel, so other things can partly hide them.
class ImpostorCache {
public:
    ImpostorCache();
    // Copies the known poses of `other`, for another static cache. The impostors themselves are created again later.
    ImpostorCache(const ImpostorCache& other, const StaticWorldCache& staticCache);

    // Chooses which of these things are drawn as impostors in this frame. `others` returns the rest, which must be
    // drawn as models. Some of the missing impostors are created right away, on the multisampled `frame`.
    void choose(const std::vector<const Thing*>& things, const StaticWorldCache& staticCache, WorldPainter& painter,
                const RenderTarget& frame, std::vector<const Thing*>& others);
    // Which areas `addAreas` adds: only those that the most recent `choose` changed, or all that show impostors.
    enum class Which { Changed, All };
    void addAreas(Which which, const StaticWorldCache& staticCache, PixelRegion& region) const;

    // Selects the impostors in this region, for drawShadows and drawThings.
    void select(const StaticWorldCache& staticCache, const PixelRegion& region);
    void drawShadows(const RenderTarget& frame);  // draws the flat shadows; call the painter's beginFlatShadows first
    void drawThings(const RenderTarget& frame);

    const ImpostorAtlas& atlas() const { return _atlas; }

    void forget(const Thing& thing);
    // Discards the impostors in this area. Call this when static things or their shadows have changed there.
    void forget(const ScrollingSurface::Area& area);

private:
    struct Impostor {
        ScrollingSurface::Area area{};
        Vec2 depths{};  // depths of the thing's nearest and farthest point; for a shadow, x is the haze from 0 to 1
        ImpostorAtlas::Room room{};
    };
    struct Pose {
        std::vector<Matrix> joints;
        long since = 0, lastUse = 0;  // frame numbers: when the thing took this pose, and when it last had it
        Impostor body{}, shadow{};    // `shadow` is used only if the thing has one
    };
    // The recent poses of a Thing that stays in place, apart from slight movement.
    struct Routine {
        Matrix place;
        const Model* model = nullptr;
        float outlineWidth = 0;
        Color outlineColor;
        bool shadow = false;
        std::vector<Pose> poses{};
        size_t last = 0;  // the index where `find` starts searching; may be past the end
        bool fits(const Thing& thing) const;
    };
    // An impostor in the current frame or, if `impostor` is null, a thing's contact shadow.
    struct Shown {
        int place;  // the impostor's position in the atlas; -1 for a contact shadow
        ScrollingSurface::Area area;
        const Impostor* impostor = nullptr;
        bool isShadow = false;
        static bool comesFirst(const Shown& a, const Shown& b);
    };
    // A vertex of an impostor's quad: its position on the frame, and where to find the impostor in the atlas.
    struct Corner {
        Vec2 place, pixel;
        float first, width;
        Vec2 depths;
        float page;
    };
    using Corners = std::vector<Corner>;  // four for each impostor to draw

    // An impostor that is being created, and its position on the frame.
    struct Sketch {
        Impostor& impostor;
        const Thing& thing;
        bool isShadow;
        int x, y;
        int print;  // the sketch's first pixel on `_prints`
    };

    // StoreProgram converts a new impostor to the format of the atlas. DrawProgram draws impostors from the atlas.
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
    RenderTarget _prints;  // as wide as a page; new impostors are resolved here, then copied into the atlas
    std::unordered_map<const Thing*, Routine> _routines;
    // Null if the driver cannot show impostors; then all things are drawn as models.
    std::shared_ptr<const Tools> _tools;
    Mesh _quads;
    Corners _things, _shadows;
    Color _shade;
    std::vector<Shown> _shown, _shownBefore;  // both sorted by `comesFirst`
    std::vector<uint32_t> _order;
    long _frameNumber = 0;
    int _version = 0;  // the version of the static cache
    std::vector<Sketch> _sketches;
    // Where the next sketch is drawn on the frame, and where it is stored on `_prints`.
    int _sketchLeft = 0, _sketchTop = 0, _nextRow = 0, _nextPrint = 0;
};
