#pragma once
#include <vector>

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
    enum class Share { All, Some };  // `Some` is little enough for any frame
    void repair(WorldPainter& painter, const std::vector<Thing*>& things, Share share = Share::All);

    // The part of the view that a thing can change: itself, its shadow and its outline.
    Sheet::Area areaOf(const Thing& thing) const;
    void copy(const RenderTarget& screen) const;
    // Prepares these areas of a surface with several samples for drawing more between what stands still.
    void copy(const std::vector<Sheet::Area>& areas, const RenderTarget& frame) const;
    Matrix toSurface() const;
    int bottom() const { return -int(_view.center.y); }  // the row at the lower edge of the view

    // For what is kept beside it. Its pixels stay where they are while the view moves, until there is another version.
    int version() const { return _version; }
    const Matrix& toPixels() const { return _picture.toPixels(); }
    bool has(const Sheet::Area& area) const;                           // all of it
    void copy(const Sheet::Area& area, const RenderTarget& to) const;  // into the lower left corner
    Vec2 corner() const { return {float(_left), float(bottom())}; }    // of the view, lower left
    Vec2 size() const { return {float(_width), float(_height)}; }      // of the view
    float scale() const { return _view.scale; }                        // pixels a unit
    Sheet::Area reachOf(const Thing& thing) const;                     // all that it can change

private:
    void start();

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
};
