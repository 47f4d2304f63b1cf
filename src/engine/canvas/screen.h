#pragma once
#include <memory>
#include <span>
#include <string_view>

#include "engine/base/living_object.h"
#include "engine/math/math.h"

class Backdrop;
class Canvas;
class Fonts;
class Painter;
class RenderTarget;
class SpriteLibrary;

// The screen or window in which the game is shown, with all of its canvases. Sizes are in pixels. There is one Screen
// per game.
class Screen : public LivingObject {
public:
    Screen();
    ~Screen() override;
    static Screen& current();

    Vec2 size() const { return _size; }
    Rect area() const;      // the interface's area, centred on the screen; its aspect ratio is between 9:21 and 3:4
    Rect safeArea() const;  // the part of area() that is clear of notches and rounded corners
    void resize(Vec2 size);
    void resize(Vec2 size, const Rect& safeArea);
    Event<> onResized;

    // The matrix that transforms world positions to pixels. Canvases in the world are drawn with it.
    const Matrix& view() const { return _view; }
    void setView(const Matrix& toPixels);
    // Returns when the world last moved on the screen, in real time. A slow drift does not count.
    double worldStillSince() const { return _worldMoved; }

    // Draws the canvases and the backdrop behind them. Only areas that have changed since the previous call are
    // redrawn; the rest stays on the target. Returns false if nothing has changed.
    //
    // Nothing is drawn behind a canvas that covers everything. The sprites and glyphs of the canvases hidden behind it
    // are still prepared, even those in fully transparent groups.
    bool compose(Backdrop& behind, const RenderTarget& target);
    // Makes the next `compose` redraw an area. Call this after drawing something else there.
    void drawAnew(const Rect& area);
    void draw(const RenderTarget& target);  // draws the canvases over what is on the target
    bool isDrawn() const;                   // whether anything has been drawn yet; in most tests nothing is
    bool isCovered() { return cover(); }
    bool isVeiled() { return veil(); }  // whether a popup darkens everything behind it
    // Returns whether the canvases and the world behind a popup should be redrawn now. While a popup darkens them, they
    // are redrawn only about ten times a second.
    bool isBackgroundDue();

    const std::vector<Canvas*>& canvases();  // the enabled canvases, from back to front
    // Called when a screen canvas that took touches has been removed, so that touches now reach what was behind it.
    Event<> onUncovered;
    // Shows only this canvas and lets no other take touches, even if new canvases are added. Null shows all canvases
    // again.
    void showOnly(Canvas* canvas);
    bool shows(const Canvas& canvas) const { return !_only || _only.get() == &canvas; }
    SpriteLibrary& sprites();
    Fonts& fonts();
    Painter& painter();

private:
    friend class Canvas;
    void add(Canvas* canvas);
    void remove(Canvas* canvas);
    void sort();
    int placeOfLayer(std::string_view name) const;
    void layOut();
    const Canvas* cover();  // the front-most canvas that covers everything, or null
    const Canvas* veil();   // the front-most canvas that darkens all behind it, or null
    float solidFoot();
    void record();
    void recordChanged(bool isBackgroundDue);
    void draw(const RenderTarget& target, std::span<const Rect> areas);

    Vec2 _size{1080, 1920};
    Rect _safeArea{0, 0, 1080, 1920};
    Matrix _view;
    double _worldMoved = 0;
    std::vector<Canvas*> _canvases;
    Ref<Canvas> _only;
    int _canvasesMade = 0;
    bool _isSorted = true;
    double _backgroundDrawn = 0;  // when the canvases and the world behind popups were last redrawn, in real time
    struct Tools;
    std::unique_ptr<Tools> _tools;
};
