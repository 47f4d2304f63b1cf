#pragma once
#include "engine/canvas/rectangle.h"
#include "engine/canvas/touch.h"

class Mask;

// Scrolls its content in a viewport. The player drags the content, which then keeps scrolling, slows down, and springs
// back if it is beyond an end. The content's parent must be the viewport, or an element that fills it. The parent's
// Mask clips the content, and fades it out where it continues beyond the lower or upper edge.
class ScrollView : public Component, public Draggable, public Scrollable {
public:
    Rectangle& content() const { return *_content; }
    Rectangle& viewport() const { return _viewport ? *_viewport : *object().rectangle(); }

    // The scroll position: (0, 0) is the lower left end of the content, (1, 1) the upper right one. The top of a list
    // is at y = 1.
    Vec2 normalizedPosition() const;
    void setNormalizedPosition(Vec2 position);
    void setVerticalPosition(float position) { setNormalizedPosition({normalizedPosition().x, position}); }
    // Scrolls a part of the content to the viewport's centre, as far as the ends allow. The content and the viewport
    // must already be laid out.
    void centreOn(const Rectangle& part);
    Event<Vec2> onScrolled;  // called with the new normalizedPosition when it has changed

    Vec2 velocity() const { return _velocity; }  // the speed of the content, in units per second
    void setVelocity(Vec2 velocity);

    bool takesDrag(Vec2 direction) const override;
    bool OnHold() override;
    void OnDragBegin(const Touch& touch) override;
    void OnDrag(const Touch& touch) override;
    void OnDragEnd(const Touch& touch) override;
    bool OnWheel(float notches) override;

protected:
    void Awake() override;
    void LateUpdate() override;
    void OnDisable() override { OnDragEnd({}); }

    Ref<Rectangle> _content, _viewport;  // without `_viewport`, this object is the viewport
    bool _horizontal = false, _vertical = true;
    float _deceleration = 0.135f;  // the fraction of the content's speed that remains after a second
    float _elasticity = 0.1f;      // seconds until about 60 % of an overscroll has sprung back
    float _wheelStep = 120;
    float _fading = 72;  // the maximum length of the fade at the viewport's lower and upper edges

private:
    Vec2 hidden() const;  // how much larger the content is than the viewport
    // Returns the correction that brings the content back into its scroll range after it has moved by `move`.
    Vec2 missing(Vec2 move = {}) const;
    void moveBy(Vec2 way);
    void roll(float seconds);
    void fade();

    Ref<Mask> _mask;
    bool _isDragged = false, _isRolling = false;
    Vec2 _grip;  // the offset from the content's position to the finger
    Vec2 _velocity, _lastPlace, _lastPosition;
};
