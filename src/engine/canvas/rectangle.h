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

// Where an element is held in its parent. In files, this is a Corner ("TopLeft"), a point of the parent ([0.5, 1]) or a
// part of it ([0, 0, 0.5, 1]).
struct Anchors {
    Vec2 min{0.5f, 0.5f}, max{0.5f, 0.5f};
};
JSON_CONVERTER(Anchors)

// Room on each side: 56, or [56, 120, 56, 40] for left, top, right and bottom.
struct Margins {
    float left = 0, top = 0, right = 0, bottom = 0;
};
JSON_CONVERTER(Margins)

// Which sides of an element are as long as its content needs.
ENUM(Fit, None, Width, Height, Both)

// The rectangle of an interface element. Anchors are two points of the parent's rectangle, from (0, 0) lower left to
// (1, 1); the element keeps its distance to them when the parent changes. Sizes and anchored positions are canvas
// units. On the screen, the object's world position is a point in pixels, origin lower left.
//
// Prefabs place an element by its edges: with {"anchor": "TopLeft", "position": [24, -30], "size": [108, 80]}, its
// upper left corner lies 24 right of the parent's and 30 below. If the width or height is 0 or not given, the element
// fills that of the parent, less the "margin". Every object inside an element is an element too, whether its file says
// so or not.
//
// With "isWide", an element that fills its parent's width reaches out of the canvas, to both edges of the widest
// window.
//
// With {"fit": "Height"}, an element is as high as its LayoutGroup or its Label wants or, if it has neither, as its
// first child, but no higher than "largest". The element grows away from its anchor.
class Rectangle : public Component {
public:
    static Rectangle& of(SceneObject& object);  // returns the object's rectangle, and adds one if it has none

    Vec2 anchorMin() const { return _anchors.min; }
    Vec2 anchorMax() const { return _anchors.max; }
    Vec2 pivot() const { return _pivot; }                        // the point by which the element is placed and turned
    Vec2 anchoredPosition() const { return _anchoredPosition; }  // the pivot's position relative to the anchors
    Vec2 sizeDelta() const { return _sizeDelta; }                // size minus the anchors' distance; may be negative
    void setAnchors(Vec2 min, Vec2 max);
    void setPivot(Vec2 pivot);
    void setAnchoredPosition(Vec2 position);
    void setSizeDelta(Vec2 size);

    Vec2 size() const { return _size; }
    void setSize(Vec2 size);  // gives the element this size, whatever its anchors are
    void setWidth(float width) { setSize({width, _size.y}); }
    void setHeight(float height) { setSize({_size.x, height}); }
    Vec2 offsetMin() const;  // the distance of the lower left corner from its anchor
    Vec2 offsetMax() const;
    void setOffsets(Vec2 min, Vec2 max);

    void layOut();  // lays out now what has changed in the element, instead of before the next drawing

    Rect rect() const;  // the element's area in its own space, where the pivot is the origin
    bool contains(Vec2 screenPoint) const;
    Vec2 toLocal(Vec2 screenPoint) const;
    Vec2 toScreen(Vec2 localPoint) const;

    float wayOut() const;    // how far left or right of the screen's middle the element must lie to be out of sight
    Canvas* canvas() const;  // the nearest canvas, on this object or on one above it
    void changed() const;    // makes the canvas lay out and draw the element anew

    Event<> onResized;

protected:
    void Awake() override { settle(); }
    void OnEnable() override { changed(); }
    void OnDisable() override { changed(); }

    Anchors _anchors;
    Vec2 _pivot{0.5f, 0.5f}, _anchoredPosition, _sizeDelta;
    Margins _margin;  // the margin that its file gives; `settle` turns it into a size and a position
    bool _isWide = false;
    Fit _fit = Fit::None;
    Vec2 _largest;          // the largest size that fitting may give it; 0: any
    bool _isLoose = false;  // whether a LayoutGroup around it leaves it where its anchors say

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
    void settle();                         // turns the values of the file into anchors, size and position, only once
    void place(bool childrenToo = false);  // finds its size and place from the anchors, then those of the children
    void placedByHand(Vec3 localPosition);
    Vec2 anchorPoint() const;  // the point from which the anchored position counts, in the parent's space
    Matrix toPixels() const;
    void layOutBelow();
    Vec2 wantedSize() const;
    bool fitContent();  // fits the size to the content; returns whether the size has changed

    Vec2 _size;
    bool _isSettled = false;
    mutable bool _isLaidOut = false;  // whether nothing in the element has changed since the last layout
    // Other components of the object, kept here so that the canvas need not search for them.
    Canvas* _canvas = nullptr;
    CanvasGroup* _group = nullptr;
    Mask* _mask = nullptr;
    LayoutGroup* _layout = nullptr;
    Control* _control = nullptr;
    std::vector<Graphic*> _graphics;
};
