#pragma once
#include <vector>

#include "engine/draw/pixel_region.h"
#include "engine/world/drawing/scrolling_surface.h"
#include "engine/world/look.h"

class Thing;
class WorldPainter;

// Keeps a picture of all that stands still, with its depth and its shadows, from frame to frame. Where something
// changes, only that place is drawn anew; when the camera moves on, only the rows that come into sight. A small move to
// the side costs nothing.
class StaticWorldCache {
public:
    static constexpr int samples = 4;  // the number of samples for each pixel

    // Follows the camera. Starts anew when the old picture is of no use, as after a change of the size or the light.
    void setView(const Camera& camera, const Light& light, const Ground& ground, int width, int height);
    // Has the place of a thing drawn anew, because the thing comes, changes or goes.
    void invalidate(const Thing& thing);
    // Adds or removes the contact shadow of a thing that moves without leaving its place.
    void addContactShadow(const Thing& thing);
    void removeContactShadow(const Thing& thing);
    // How much `repair` draws at once. `Some` is little enough for a frame that draws nothing else of the world, and
    // `Few` for any frame.
    enum class Share { All, Some, Few };
    void repair(WorldPainter& painter, const std::vector<Thing*>& things, Share share = Share::All);

    // These areas are in pixels from the lower left corner of the view.
    Rect areaOf(const Thing& thing) const;                         // the area that it can change, also by its shadow
    void addThing(const Thing& thing, PixelRegion& region) const;  // adds a moving thing with outline and flat shadow
    bool shows(const Thing& thing) const;                          // whether it or one of its shadows is in view
    void addChanges(PixelRegion& region) const;                    // adds the areas that `repair` will draw

    bool isWhole() const { return _picture.isWhole() && _shadows.isWhole(); }
    void copy(const RenderTarget& picture) const;
    // Copies these areas to `frame`, with all samples and their depth, so that moving things can be drawn among those
    // that stand still.
    void copySamples(WorldPainter& painter, const std::vector<Rect>& areas, const RenderTarget& frame) const;
    Matrix toClip() const;

    // Where the view lies on the picture. As long as this is the same, the pixels of the view stay where they are.
    struct Place {
        int version = 0, left = 0, bottom = 0;
        friend bool operator==(const Place&, const Place&) = default;
    };
    Place place() const { return {_version, _left, bottom()}; }

    // These functions are for ImpostorCache. A pixel of the picture keeps its place while the view moves, until there
    // is another version.

    int version() const { return _version; }
    const Light& light() const { return _light; }
    const Matrix& toPixels() const { return _picture.toPixels(); }
    Matrix toGround() const;                             // leads from a place to where its shadow falls on the ground
    bool has(const ScrollingSurface::Area& area) const;  // whether the picture has all of this area
    // Copies the depth of this area to the place (x, y) on `to`.
    void copyDepth(const ScrollingSurface::Area& area, const RenderTarget& to, int x, int y) const;
    Vec2 corner() const { return {float(_left), float(bottom())}; }    // the view's lower left corner on the picture
    Vec2 size() const { return {float(_width), float(_height)}; }      // the size of the view
    float scale() const { return _view.scale; }                        // pixels for a unit of the world
    float unit() const { return View::canvasUnit(_width, _height); }   // pixels for a canvas unit
    ScrollingSurface::Area reachOf(const Thing& thing) const;          // the area that the thing can change
    ScrollingSurface::Area contactShadowOf(const Thing& thing) const;  // the area of the thing's contact shadow
    Rect inView(const ScrollingSurface::Area& area) const;             // the part in view, in pixels of the view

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
    int _margin = 0, _left = 0;  // columns of the picture: its margin beside the view, and where the view begins
    View _view;
    ScrollingSurface _picture, _shadows;
    RenderTarget _resolved;  // `_picture` with one sample a pixel
    float _rowsPerPixel = 1, _texelsPerRow = 1;
    float _shadowsBelow = 0, _shadowsAbove = 0;  // rows of the shadow map beyond those of the picture
    std::vector<const Thing*> _visible;
    struct ContactShadow {
        const Thing* thing;
        ScrollingSurface::Area area;
    };
    std::vector<ContactShadow> _contactShadows;
};
