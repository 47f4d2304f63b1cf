#pragma once
#include <memory>
#include <vector>

#include "engine/canvas/backdrop.h"
#include "engine/world/drawing/static_world_cache.h"
#include "engine/world/look.h"

class ImpostorCache;
class ModelLibrary;
class Thing;
class WorldPainter;

// Draws billboards, such as puffs of dust, among the things of a world. Things in front hide them.
class Billboards {
public:
    // Prepares the billboards, and adds the areas that they will cover to `areas`, in pixels of the world's picture.
    // `resolutionScale` is that picture's size relative to the screen's. `toClip` transforms world space to clip space.
    virtual void record(const Matrix& toClip, float resolutionScale, std::vector<Rect>& areas) = 0;
    virtual void draw(const RenderTarget& target) = 0;

protected:
    ~Billboards() = default;
};

// Things on the ground, with a camera and a light. Static things are drawn once and cached, so the cost of a frame
// depends mostly on what moves.
class World : public Backdrop {
public:
    // `detail` scales the tessellation of round shapes: 1 for a picture of 1080 x 1920 pixels, 0.7 for half that width
    // and height.
    explicit World(ModelLibrary& models, float detail = 1);
    ~World();
    World(const World&) = delete;

    Camera camera;
    Light light;
    Ground ground;
    // Whether a popup darkens the world. Things that are normally in front of the interface are then drawn behind it.
    bool isVeiled = false;
    // The picture's width and height relative to the screen's; see DynamicResolution. A new value takes effect once a
    // picture of that size has been prepared, over many frames. If the screen's size changes too, it takes effect at
    // once.
    float resolutionScale = 1;

    // Redraws what has changed since the previous call, for a screen of this size. The rest of the picture is kept.
    void draw(int width, int height, Billboards* billboards = nullptr);
    void stay() { _changed.clear(); }  // call this instead of `draw` to leave the picture as it is
    const RenderTarget& picture();
    float shownResolutionScale() const { return _shownResolutionScale; }
    bool isPreparing() const { return _coming != nullptr; }  // whether a picture with another resolution is being made

    bool hasPicture(int width, int height) const;  // whether there is a picture for a screen of this size
    std::span<const Rect> changed() const override { return _changed; }
    void show(std::span<const Rect> areas, const RenderTarget& screen) override;
    bool keepsToAreas(const RenderTarget& screen) const override;

    void prepare(int width, int height);  // fills part of the static cache while something covers the screen
    void magnify(float factor, const RenderTarget& to);      // draws the middle of the picture enlarged
    void drawInFront(const RenderTarget& screen);            // draws the things in front of the interface
    Rect frontArea() const { return onScreen(_frontArea); }  // the area that drawInFront draws on; may be empty
    bool hasFront() const;  // whether anything is in front of the interface, or was at the previous `draw`

    // Updates things for `drawApart`. Returns whether any of them has changed since its previous update.
    bool update(const std::vector<Thing*>& things);
    // Draws only these things on `picture`, on a transparent background. `unitsWide` is the picture's width in canvas
    // units, in which outline widths are given.
    void drawApart(const std::vector<Thing*>& things, const CloseUpCamera& closeUp, Light light,
                   const RenderTarget& picture, float unitsWide);

    // Returns a view that converts between world positions and pixels on a screen of this size.
    View view(int width, int height) const { return View(camera, width, height); }

    size_t impostorPages() const;  // how many pages the impostors fill; each takes 4 MB
    ModelLibrary& models() const { return _models; }
    float detail() const { return _detail; }

private:
    friend class Thing;
    struct Coming;
    void add(Thing& thing);
    void remove(Thing& thing);
    bool update(Thing& thing);
    void invalidateStill(const Thing& thing);
    template <class Change>
    void eachStaticCache(Change change);
    void sort();
    void follow(int width, int height);
    void prepareResolution();
    void prepare(Coming& coming);
    void takeOver(Coming& coming);
    void findChanges(Billboards* billboards);
    void drawChanges(Billboards* billboards);
    void resolvePending();
    void resolveOnto(const RenderTarget& picture);
    void prepareFront();
    void setScissor(const Rect& area);
    Rect onScreen(const Rect& area) const;
    const RenderTarget& frameFor(const RenderTarget& picture);

    ModelLibrary& _models;
    const float _detail;
    std::vector<Thing*> _things, _inFront;
    std::vector<const Thing*> _moving, _drawn;  // `_drawn`: the moving things that are not shown as impostors
    std::unique_ptr<WorldPainter> _painter;
    std::unique_ptr<StaticWorldCache> _staticCache;
    std::unique_ptr<ImpostorCache> _impostors;
    RenderTarget _picture;
    int _width = 0, _height = 0;  // the size of the screen
    float _shownResolutionScale = 1;
    std::unique_ptr<Coming> _coming;
    StaticWorldCache::Place _shown;  // the part of the static cache that `_picture` shows
    PixelRegion _region;             // where `_picture` must be redrawn
    PixelRegion _lively;             // the part that the next `draw` redraws even if nothing changes there
    std::vector<Rect> _areas, _billboardAreas;
    std::vector<Rect> _changed;  // the areas of the screen that have changed
    RenderTarget _frame;         // multisampled; moving things are drawn here, and then `_inFront`
    bool _isResolved = true;     // whether `_frame` has been resolved into `_picture`
    RenderTarget _frontPicture;
    Rect _frontArea;                          // the part of `_frontPicture` that is up to date
    RenderTarget _shadowsApart, _frameApart;  // for `drawApart`; `_frameApart` is used if `_frame` is too small
};
