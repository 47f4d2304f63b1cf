#pragma once
#include <memory>
#include <span>
#include <string_view>

#include "engine/base/living.h"
#include "engine/math/math.h"

class Backdrop;
class Canvas;
class Fonts;
class Painter;
class RenderTarget;
class Sprites;

// What the game is seen on, in pixels, with all canvases. There is one for each game.
class Screen : public Living {
public:
    Screen();
    ~Screen() override;
    static Screen& current();

    Vec2 size() const { return _size; }
    Rect area() const;      // what the interface covers: from 9:21 to 3:4, in the middle of the screen
    Rect safeArea() const;  // the part of it that no notch and no round corner covers
    void resize(Vec2 size);
    void resize(Vec2 size, const Rect& safeArea);
    Event<> onResized;

    // From the world to pixels, for the canvases in it.
    const Matrix& view() const { return _view; }
    void setView(const Matrix& toPixels);
    double worldStillSince() const { return _worldMoved; }  // in real time; a slow drift counts as still

    // Draws all that is seen: the canvases, and what lies behind them. Only what has changed is drawn, there or in a
    // canvas, since the last call, and the rest stays on the target; false if that is nothing. What lies behind a
    // canvas that covers all is only made ready, with the pictures of what is still clear.
    bool compose(Backdrop& behind, const RenderTarget& target);
    void drawAnew(const Rect& area);        // the next time, as something else has been drawn there
    void draw(const RenderTarget& target);  // all canvases, on what is there
    bool isDrawn() const;                   // whether anything has been drawn yet; in most tests nothing is
    bool isCovered() { return cover(); }
    bool isVeiled() { return veil(); }  // a popup darkens all behind it
    // Whether what lies behind the popups is to be drawn now. What a popup darkens is drawn only ten times a second.
    bool isBackgroundDue();

    const std::vector<Canvas*>& canvases();  // that are enabled; the hindmost first
    Event<> onUncovered;                     // one that took presses has gone, and a finger reaches what lay behind
    // All canvases but this one are neither drawn nor pressed, also those that come later. Null shows them again.
    void showOnly(Canvas* canvas);
    bool shows(const Canvas& canvas) const { return !_only || _only.get() == &canvas; }
    Sprites& sprites();
    Fonts& fonts();
    Painter& painter();

private:
    friend class Canvas;
    void add(Canvas* canvas);
    void remove(Canvas* canvas);
    void sort();
    int placeOfLayer(std::string_view name) const;
    void layOut();
    const Canvas* cover();  // the front-most that covers all, if any
    const Canvas* veil();   // the front-most that darkens all behind it, if any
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
    double _backgroundDrawn = 0;  // when that was
    struct Tools;
    std::unique_ptr<Tools> _tools;
};
