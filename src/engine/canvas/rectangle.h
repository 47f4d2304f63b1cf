#pragma once
#include "engine/scene/scene.h"

class Canvas;
class CanvasGroup;
class Control;
class Graphic;
class LayoutGroup;
class Mask;

// A place in a rectangle: {"anchor": "TopLeft"}, a point of it, [0.5, 1], or a part of it, [0, 0, 0.5, 1].
ENUM(Corner, Center, Top, Bottom, Left, Right, TopLeft, TopRight, BottomLeft, BottomRight)
Vec2 pointOf(Corner corner);
struct Anchors {
    Vec2 min{0.5f, 0.5f}, max{0.5f, 0.5f};
};
FIELD_FORM(Anchors)

// Room on each side: 56, or [56, 120, 56, 40] for left, top, right and bottom.
struct Margins {
    float left = 0, top = 0, right = 0, bottom = 0;
};
FIELD_FORM(Margins)

// Which sides of an element are as long as what is in it wants.
ENUM(Fit, None, Width, Height, Both)

// The rectangle of an interface element. Anchors are two points of the parent's rectangle, from (0, 0) lower left to
// (1, 1); the element keeps its distance to them when the parent changes. Sizes and anchored positions are canvas
// units; the object's world position is a point in screen pixels, origin lower left.
//
// Template files place it by its edges: in {"anchor": "TopLeft", "position": [24, -30], "size": [108, 80]} its upper
// left corner lies 24 right of the parent's and 30 below. Without a size it fills the parent, less its "margin"; so
// does a single side of size 0. Everything inside an element is one too, whether its file says so or not.
//
// With "isWide", what fills its parent's width reaches to both edges of the widest window, beyond its canvas.
//
// With {"fit": "Height"} it is as high as its LayoutGroup or its Label wants, or else as its first child, but no more
// than "largest". It grows away from its anchor.
class Rectangle : public Component {
public:
    static Rectangle& of(SceneObject& object);  // adds one where there is none

    Vec2 anchorMin() const { return _anchors.min; }
    Vec2 anchorMax() const { return _anchors.max; }
    Vec2 pivot() const { return _pivot; }                        // the point of itself that is placed and turned
    Vec2 anchoredPosition() const { return _anchoredPosition; }  // of the pivot, from the anchors
    Vec2 sizeDelta() const { return _sizeDelta; }                // larger than the anchors' distance; may be negative
    void setAnchors(Vec2 min, Vec2 max);
    void setPivot(Vec2 pivot);
    void setAnchoredPosition(Vec2 position);
    void setSizeDelta(Vec2 size);

    Vec2 size() const { return _size; }
    void setSize(Vec2 size);  // whatever the anchors are
    void setWidth(float width) { setSize({width, _size.y}); }
    void setHeight(float height) { setSize({_size.x, height}); }
    Vec2 offsetMin() const;  // of the lower left corner from its anchor
    Vec2 offsetMax() const;
    void setOffsets(Vec2 min, Vec2 max);

    void layOut();  // it and what has changed in it find their sizes and places now, not before the next drawing

    Rect rect() const;  // in its own space, around the pivot
    bool contains(Vec2 screenPoint) const;
    Vec2 toLocal(Vec2 screenPoint) const;
    Vec2 toScreen(Vec2 localPoint) const;

    float wayOut() const;    // how far from the screen's middle it must lie, on either side, to be out of sight
    Canvas* canvas() const;  // the nearest one, here or above
    void changed() const;    // it will be drawn anew

    Event<> onResized;

protected:
    void Awake() override { settle(); }
    void OnEnable() override { changed(); }
    void OnDisable() override { changed(); }

    Anchors _anchors;
    Vec2 _pivot{0.5f, 0.5f}, _anchoredPosition, _sizeDelta;
    Margins _margin;  // only until it is settled
    bool _isWide = false;
    Fit _fit = Fit::None;
    Vec2 _largest;          // that it becomes by fitting; 0: any
    bool _isLoose = false;  // a LayoutGroup around it leaves it where its anchors say

private:
    friend class Canvas;
    friend class CanvasGroup;
    friend class Control;
    friend class Graphic;
    friend class LayoutGroup;
    friend class Mask;
    friend class SceneObject;
    friend class Template;
    static bool isNeeded(const SceneObject& object);
    void settle();                         // once, to follow what its file or the defaults say
    void place(bool childrenToo = false);  // from the anchors to the object's local position, and on to the children
    void placedByHand(Vec3 localPosition);
    Vec2 anchorPoint() const;  // in the parent's space
    Matrix toPixels() const;
    void layOutBelow();
    Vec2 wantedSize() const;
    bool fitContent();  // true when that changed its size

    Vec2 _size;
    bool _isSettled = false;
    mutable bool _isLaidOut = false;  // nothing in it has changed since
    // What else the element is, so that the canvas need not search.
    Canvas* _canvas = nullptr;
    CanvasGroup* _group = nullptr;
    Mask* _mask = nullptr;
    LayoutGroup* _layout = nullptr;
    Control* _control = nullptr;
    std::vector<Graphic*> _graphics;
};
