#pragma once
#include "engine/scene.h"

// The rectangle of an interface element. Anchors are two points of the parent's rectangle, from (0, 0) lower left to
// (1, 1); the element keeps its distance to them when the parent changes. Sizes and anchored positions are canvas
// units; the object's world position is a point in screen pixels, origin lower left.
class Rectangle final : public Component {
public:
    Vec2 anchorMin() const { return _anchorMin; }
    Vec2 anchorMax() const { return _anchorMax; }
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

    Rect rect() const;  // in its own space, around the pivot
    bool contains(Vec2 screenPoint) const;
    Vec2 toLocal(Vec2 screenPoint) const;

    Event<> onResized;

protected:
    void Awake() override;

private:
    friend class SceneObject;
    void place();  // from the anchors to the object's local position, and on to the children
    void placedByHand(Vec3 localPosition);

    Vec2 _anchorMin{0.5f, 0.5f}, _anchorMax{0.5f, 0.5f}, _pivot{0.5f, 0.5f};
    Vec2 _anchoredPosition, _sizeDelta{100, 100}, _size{100, 100};
};
