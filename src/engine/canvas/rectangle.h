#pragma once
#include "engine/scene/scene.h"

class Canvas;
class CanvasGroup;
class Control;
class Graphic;
class LayoutGroup;
class Mask;

ENUM(Corner, Center, Top, Bottom, Left, Right, TopLeft, TopRight, BottomLeft, BottomRight)
Vec2 pointOf(Corner corner);

// The point or area of the parent to which an element is anchored. In files: a Corner ("TopLeft"), a point ([0.5, 1])
// or an area ([0, 0, 0.5, 1]).
struct Anchors {
    Vec2 min{0.5f, 0.5f}, max{0.5f, 0.5f};
};
JSON_CONVERTER(Anchors)

// Margins or padding. In files: 56 for all sides, or [56, 120, 56, 40] for left, top, right and bottom.
struct Margins {
    float left = 0, top = 0, right = 0, bottom = 0;
};
JSON_CONVERTER(Margins)

// Which dimensions of an element adapt to its content.
ENUM(Fit, None, Width, Height, Both)

// The rectangle of an interface element. Its anchors are two points of the parent's rectangle, from (0, 0) at the lower
// left to (1, 1). The element keeps its distance from them when the parent is resized. Sizes and anchored positions are
// in canvas units. On the screen, the object's world position is in pixels, with the origin at the lower left.
//
// In prefabs, an element is positioned by the corner, edge or centre that its anchor names. With {"anchor": "TopLeft",
// "position": [24, -30], "size": [108, 80]}, its upper left corner is 24 units to the right of the parent's and 30
// below it. If the width or height is 0 or missing, the element fills its parent (or the anchor, if that is an area) in
// that direction, minus the "margin". Every object inside an element is an element too, even if its file does not say
// so.
//
// With "isWide", an element that fills its parent's width extends beyond the canvas, to both edges of the widest
// window.
//
// With {"fit": "Height"}, an element is as high as its LayoutGroup or Label needs or, if it has neither, as its first
// active child. "largest" limits the height. The element grows away from its anchor.
class Rectangle : public Component {
public:
    static Rectangle& of(SceneObject& object);  // returns the object's rectangle, and adds one if it has none

    Vec2 anchorMin() const { return _anchors.min; }
    Vec2 anchorMax() const { return _anchors.max; }
    Vec2 pivot() const { return _pivot; }                        // the origin for position, rotation and scale
    Vec2 anchoredPosition() const { return _anchoredPosition; }  // the pivot's position relative to the anchors
    Vec2 sizeDelta() const { return _sizeDelta; }                // size minus the distance between the anchors
    void setAnchors(Vec2 min, Vec2 max);
    void setPivot(Vec2 pivot);
    void setAnchoredPosition(Vec2 position);
    void setSizeDelta(Vec2 size);

    Vec2 size() const { return _size; }
    void setSize(Vec2 size);  // gives the element this size, whatever its anchors are
    void setWidth(float width) { setSize({width, _size.y}); }
    void setHeight(float height) { setSize({_size.x, height}); }
    Vec2 offsetMin() const;  // the offset of the lower left corner from its anchor
    Vec2 offsetMax() const;
    void setOffsets(Vec2 min, Vec2 max);

    void layOut();  // lays out what has changed in the element, now instead of before the next draw

    Rect rect() const;  // the element's area in its own space, where the pivot is the origin
    bool contains(Vec2 screenPoint) const;
    Vec2 toLocal(Vec2 screenPoint) const;
    Vec2 toScreen(Vec2 localPoint) const;

    float wayOut() const;    // how far left or right of the screen's centre the element must be to be off-screen
    Canvas* canvas() const;  // the nearest canvas on this object or an ancestor, or null
    void changed() const;    // makes the canvas lay out and redraw the element

    Event<> onResized;

protected:
    void Awake() override { settle(); }
    void OnEnable() override { changed(); }
    void OnDisable() override { changed(); }

    Anchors _anchors;
    Vec2 _pivot{0.5f, 0.5f}, _anchoredPosition, _sizeDelta;
    Margins _margin;  // the margin from the file; `settle` converts it to a size and a position
    bool _isWide = false;
    Fit _fit = Fit::None;
    Vec2 _largest;          // the maximum size when fitting the content; 0: no limit
    bool _isLoose = false;  // whether the parent's LayoutGroup ignores this element

private:
    friend class Canvas;
    friend class CanvasGroup;
    friend class Control;
    friend class Graphic;
    friend class LayoutGroup;
    friend class Mask;
    friend class SceneObject;
    friend class PrefabSpawner;
    static bool isNeeded(const SceneObject& object);
    void settle();  // converts the file's values to anchors, size and position, on the first call only
    void place(bool childrenToo = false);  // updates its size and position, then the children's if needed
    void placedByHand(Vec3 localPosition);
    Vec2 anchorPoint() const;  // the origin of the anchored position, in the parent's space
    Matrix toPixels() const;
    void layOutBelow();
    Vec2 wantedSize() const;
    bool fitContent();  // fits the size to the content; returns whether the size has changed

    Vec2 _size;
    bool _isSettled = false;
    mutable bool _isLaidOut = false;  // whether nothing in the element has changed since the last layout
    // Other components of the object, cached so that the canvas does not have to search for them.
    Canvas* _canvas = nullptr;
    CanvasGroup* _group = nullptr;
    Mask* _mask = nullptr;
    LayoutGroup* _layout = nullptr;
    Control* _control = nullptr;
    std::vector<Graphic*> _graphics;
};
