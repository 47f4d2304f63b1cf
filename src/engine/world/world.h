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

// Draws billboards among the things of a world, such as puffs of dust. Things that stand in front hide them.
class Billboards {
public:
    // Prepares the billboards, and adds the areas that they will cover, in pixels of the world's picture. That picture
    // has this resolution scale. The z of `toClip` is the depth of a place.
    virtual void record(const Matrix& toClip, float resolutionScale, std::vector<Rect>& areas) = 0;
    virtual void draw(const RenderTarget& target) = 0;

protected:
    ~Billboards() = default;
};

// Things on a ground, and the camera and light that show them. What stands still is drawn once and kept; each frame
// costs no more than what moves in it.
class World : public Backdrop {
public:
    // `detail` scales the steps of round shapes: 1 for a picture of 1080 x 1920 pixels, 0.7 for half of that.
    explicit World(ModelLibrary& models, float detail = 1);
    ~World();
    World(const World&) = delete;

    Camera camera;
    Light light;
    Ground ground;
    bool isVeiled = false;  // whether a popup darkens the world; then nothing stands in front of the interface
    // How many pixels the picture has for each pixel of the screen, in each direction; see DynamicResolution. On the
    // same screen, a picture with another resolution is made ready little by little, unseen, and only then shown.
    float resolutionScale = 1;

    // Draws what has changed since the last time, for a screen of this size. The rest stays in the picture from frame
    // to frame.
    void draw(int width, int height, Billboards* billboards = nullptr);
    void stay() { _changed.clear(); }  // call this instead of `draw` if the picture may stay as it is
    const RenderTarget& picture();
    float shownResolutionScale() const { return _shownResolutionScale; }
    bool isPreparing() const { return _coming != nullptr; }  // whether a picture with another resolution is being made

    bool hasPicture(int width, int height) const;  // whether there is a picture for a screen of this size
    std::span<const Rect> changed() const override { return _changed; }
    void show(std::span<const Rect> areas, const RenderTarget& screen) override;
    bool keepsToAreas(const RenderTarget& screen) const override;

    void prepare(int width, int height);  // makes a part of what `draw` will need, while something covers the screen
    void magnify(float factor, const RenderTarget& to);      // draws the middle of the picture enlarged
    void drawInFront(const RenderTarget& screen);            // draws the things that stand in front of the interface
    Rect frontArea() const { return onScreen(_frontArea); }  // the area that drawInFront draws on; may be empty
    bool hasFront() const;                                   // whether anything is in front, or was at the last `draw`

    // Brings things for `drawApart` up to date. Returns whether any of them has changed since the last call.
    bool update(const std::vector<Thing*>& things);
    // Draws only these things on `picture`, on a transparent background. The picture is `unitsWide` canvas units wide;
    // outlines are measured in these units.
    void drawApart(const std::vector<Thing*>& things, const CloseUpCamera& closeUp, Light light,
                   const RenderTarget& picture, float unitsWide);

    // Returns a view that leads from places in the world to pixels of a screen of this size, and back.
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
    std::vector<const Thing*> _moving, _drawn;  // `_drawn`: those of `_moving` that no impostor shows
    std::unique_ptr<WorldPainter> _painter;
    std::unique_ptr<StaticWorldCache> _staticCache;
    std::unique_ptr<ImpostorCache> _impostors;
    RenderTarget _picture;
    int _width = 0, _height = 0;  // the size of the screen
    float _shownResolutionScale = 1;
    std::unique_ptr<Coming> _coming;
    StaticWorldCache::Place _shown;  // the part of the static cache that `_picture` shows
    PixelRegion _region;             // where `_picture` has to be drawn anew
    PixelRegion _lively;             // the part that the next `draw` draws anew, even if nothing changes there
    std::vector<Rect> _areas, _billboardAreas;
    std::vector<Rect> _changed;  // the areas that have changed on the screen
    RenderTarget _frame;         // moving things are drawn here, and then `_inFront`
    bool _isResolved = true;     // whether the picture shows what has been drawn on the frame
    RenderTarget _frontPicture;
    Rect _frontArea;                          // the part of `_frontPicture` that is up to date
    RenderTarget _shadowsApart, _frameApart;  // `_frameApart`: for pictures that are larger than `_frame`
};
