#pragma once
#include <vector>

#include "engine/draw/region.h"
#include "engine/world/drawing/sheet.h"
#include "engine/world/look.h"

class WorldPainter;
class Thing;

// A picture of all that stands still, with its depth and its shadows. It is kept from frame to frame: a change costs
// a new drawing of the place where it happens, and a move of the camera that of the rows which come into sight; a small
// one to the side costs nothing.
class StillPicture {
public:
    static constexpr int samples = 4;  // of each pixel

    // Follows the camera. Starts anew if the size, the light or the way the camera looks has changed.
    void show(const Camera& camera, const Light& light, const Ground& ground, int width, int height);
    // The thing comes, changes or goes.
    void change(const Thing& thing);
    // The soft dark patch below a thing that moves, but stays where it is.
    void addPatch(const Thing& thing);
    void removePatch(const Thing& thing);
    // `Some` is little enough for a frame that draws nothing else of the world, and `Few` for any.
    enum class Share { All, Some, Few };
    void repair(WorldPainter& painter, const std::vector<Thing*>& things, Share share = Share::All);

    // In pixels of the view, from its lower left corner.
    Rect areaOf(const Thing& thing) const;                    // all that the thing can change
    void addThing(const Thing& thing, Region& region) const;  // that moves: with its outline and its flat shadow
    bool shows(const Thing& thing) const;                     // any of that, or the patch below it
    void addChanges(Region& region) const;                    // what `repair` will draw
    bool isWhole() const { return _picture.isWhole() && _shadows.isWhole(); }
    void copy(const RenderTarget& picture) const;
    // Prepares a surface with several samples for drawing more between what stands still.
    void copySamples(WorldPainter& painter, const std::vector<Rect>& areas, const RenderTarget& frame) const;
    Matrix toSurface() const;

    // Where it is seen in the view; as long as this stays, so do its pixels.
    struct Place {
        int version = 0, left = 0, bottom = 0;
        friend bool operator==(const Place&, const Place&) = default;
    };
    Place place() const { return {_version, _left, bottom()}; }

    // For what is kept beside it. Its pixels stay where they are while the view moves, until there is another version.
    int version() const { return _version; }
    const Light& light() const { return _light; }
    const Matrix& toPixels() const { return _picture.toPixels(); }
    Matrix toGround() const;                  // where a place casts its shadow
    bool has(const Sheet::Area& area) const;  // all of it
    void copyDepth(const Sheet::Area& area, const RenderTarget& to, int x, int y) const;  // to this place
    Vec2 corner() const { return {float(_left), float(bottom())}; }                       // of the view, lower left
    Vec2 size() const { return {float(_width), float(_height)}; }                         // of the view
    float scale() const { return _view.scale; }                                           // pixels a unit
    float unit() const { return View::canvasUnit(_width, _height); }                      // pixels
    Sheet::Area reachOf(const Thing& thing) const;                                        // all that it can change
    Sheet::Area contactOf(const Thing& thing) const;                                      // the patch below it
    Rect inView(const Sheet::Area& area) const;                                           // in pixels of the view

private:
    void start();
    Rect bodyOf(const Thing& thing) const;
    Rect flatShadowOf(const Thing& thing) const;
    int bottom() const { return -int(_view.center.y); }  // the row at the lower edge of the view

    Camera _camera;
    Light _light;
    Ground _ground;
    int _version = 0;
    int _width = 0, _height = 0;
    int _margin = 0, _left = 0;  // the picture is wider than the view, which begins at this column of it
    View _view;
    Sheet _picture, _shadows;
    RenderTarget _smooth;  // the picture with its samples joined
    float _rowsPerPixel = 1, _texelsPerRow = 1;
    float _shadowsBelow = 0, _shadowsAbove = 0;  // rows of the shadow map beyond those of the picture
    std::vector<const Thing*> _visible;
    struct Patch {
        const Thing* thing;
        Sheet::Area area;
    };
    std::vector<Patch> _patches;
};
