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

// The screen or window in which the game is seen, measured in pixels, with all canvases. There is one for each game.
class Screen : public LivingObject {
public:
    Screen();
    ~Screen() override;
    static Screen& current();

    Vec2 size() const { return _size; }
    Rect area() const;      // the area that the interface covers: from 9:21 to 3:4, in the middle of the screen
    Rect safeArea() const;  // the part of area() that no notch and no round corner covers
    void resize(Vec2 size);
    void resize(Vec2 size, const Rect& safeArea);
    Event<> onResized;

    // The matrix that turns places in the world into pixels. The canvases in the world are drawn with it.
    const Matrix& view() const { return _view; }
    void setView(const Matrix& toPixels);
    // When the world last moved, in real time; a slow drift counts as still.
    double worldStillSince() const { return _worldMoved; }

    // Draws all that is seen: the canvases, and what lies behind them. Only areas that have changed since the last call
    // are drawn; the rest stays on the target. Returns false if nothing has changed. Behind a canvas that covers
    // everything, nothing is drawn, but the pictures that the hidden canvases need are made ready, even in groups that
    // are still transparent.
    bool compose(Backdrop& behind, const RenderTarget& target);
    // Makes the next `compose` draw an area anew. Call this after something else was drawn there.
    void drawAnew(const Rect& area);
    void draw(const RenderTarget& target);  // draws the canvases over what is on the target
    bool isDrawn() const;                   // whether anything has been drawn yet; in most tests nothing is
    bool isCovered() { return cover(); }
    bool isVeiled() { return veil(); }  // whether a popup darkens all that lies behind it
    // Whether the canvases and the world behind a popup are to be drawn now. While a popup darkens them, they are drawn
    // only about ten times a second.
    bool isBackgroundDue();

    const std::vector<Canvas*>& canvases();  // the enabled canvases, the hindmost first
    // Called when a canvas of the screen that took presses has gone, so that a finger now reaches what lay behind it.
    Event<> onUncovered;
    // From now on, only this canvas is drawn and takes presses, even if new canvases come. Null ends this.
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
    double _backgroundDrawn = 0;  // in real time: when what lies behind the popups was last drawn
    struct Tools;
    std::unique_ptr<Tools> _tools;
};
