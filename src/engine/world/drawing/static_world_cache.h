#pragma once
#include <vector>

#include "engine/draw/pixel_region.h"
#include "engine/world/drawing/scrolling_surface.h"
#include "engine/world/look.h"

class Thing;
class WorldPainter;

// Caches a picture of all static things, with depth and shadows. When something changes, only that area is redrawn;
// when the camera scrolls, only the rows that come into view. Small sideways moves need no redrawing.
class StaticWorldCache {
public:
    static constexpr int samples = 4;  // multisampling (MSAA) samples per pixel

    // Follows the camera. Resets the cache if the old picture cannot be reused, as after a change of size or light.
    void setView(const Camera& camera, const Light& light, const Ground& ground, int width, int height);
    // Marks the area that a thing affects as outdated. Call this when the thing joins or leaves the cache.
    void invalidate(const Thing& thing);
    // Adds or removes the contact shadow of a thing that is animated but stays in place.
    void addContactShadow(const Thing& thing);
    void removeContactShadow(const Thing& thing);
    // How much one `repair` draws. `Some` suits frames that draw nothing else of the world, `Few` suits any frame.
    enum class Share { All, Some, Few };
    void repair(WorldPainter& painter, const std::vector<Thing*>& things, Share share = Share::All);

    // These functions measure in pixels from the lower left corner of the view.

    Rect areaOf(const Thing& thing) const;                         // the area that the thing affects, with its shadow
    void addThing(const Thing& thing, PixelRegion& region) const;  // adds a moving thing's area, with its flat shadow
    bool shows(const Thing& thing) const;                          // whether the thing or one of its shadows is in view
    void addChanges(PixelRegion& region) const;                    // adds the areas that `repair` will redraw

    bool isWhole() const { return _picture.isWhole() && _shadows.isWhole(); }
    void copy(const RenderTarget& picture) const;
    // Copies these areas to `frame`, with all samples and their depth, so that moving things can be drawn among the
    // static ones.
    void copySamples(WorldPainter& painter, const std::vector<Rect>& areas, const RenderTarget& frame) const;
    Matrix toClip() const;

    // The view's position on the picture. While it stays the same, the pixels in view do not move.
    struct Place {
        int version = 0, left = 0, bottom = 0;
        friend bool operator==(const Place&, const Place&) = default;
    };
    Place place() const { return {_version, _left, bottom()}; }

    // The areas in these functions are in pixels of the picture. A pixel keeps its coordinates while the view moves,
    // until `version` changes.

    int version() const { return _version; }
    const Light& light() const { return _light; }
    const Matrix& toPixels() const { return _picture.toPixels(); }
    Matrix toGround() const;                             // projects a position to its shadow on the ground
    bool has(const ScrollingSurface::Area& area) const;  // whether the picture contains all of this area
    // Copies the depth of this area to `to`, where its lower left corner is at (x, y).
    void copyDepth(const ScrollingSurface::Area& area, const RenderTarget& to, int x, int y) const;
    Vec2 corner() const { return {float(_left), float(bottom())}; }   // the view's lower left corner on the picture
    Vec2 size() const { return {float(_width), float(_height)}; }     // the size of the view
    float scale() const { return _view.scale; }                       // pixels per world unit
    float unit() const { return View::canvasUnit(_width, _height); }  // pixels per canvas unit
    ScrollingSurface::Area reachOf(const Thing& thing) const;         // the area that the thing affects
    ScrollingSurface::Area contactShadowOf(const Thing& thing) const;
    Rect inView(const ScrollingSurface::Area& area) const;  // the visible part of the area, in pixels of the view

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
    int _margin = 0, _left = 0;  // in columns of the picture: the margin on each side, and the view's left edge
    View _view;
    ScrollingSurface _picture, _shadows;
    RenderTarget _resolved;  // `_picture`, resolved to one sample per pixel
    float _rowsPerPixel = 1, _texelsPerRow = 1;
    float _shadowsBelow = 0, _shadowsAbove = 0;  // how far the shadow map reaches beyond the picture, in world units
    std::vector<const Thing*> _visible;
    struct ContactShadow {
        const Thing* thing;
        ScrollingSurface::Area area;
    };
    std::vector<ContactShadow> _contactShadows;
};
