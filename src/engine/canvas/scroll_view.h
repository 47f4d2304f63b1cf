#pragma once
#include "engine/canvas/rectangle.h"
#include "engine/canvas/touch.h"

class Mask;

// Moves its content behind a viewport. A finger drags the content, which then rolls on, and comes back if it has gone
// beyond an end. The content lies directly in the viewport, whose Mask hides the rest of it. Where the content goes on
// beyond the lower or the upper edge of the viewport, it fades there.
class ScrollView : public Component, public Draggable, public Scrollable {
public:
    Rectangle& content() const { return *_content; }
    Rectangle& viewport() const { return _viewport ? *_viewport : *object().rectangle(); }

    // Which part of the content is seen: (0, 0) is the lower left end, (1, 1) the upper right one. A list begins at its
    // upper end, so at y = 1.
    Vec2 normalizedPosition() const;
    void setNormalizedPosition(Vec2 position);
    void setVerticalPosition(float position) { setNormalizedPosition({normalizedPosition().x, position}); }
    // Moves a part of the content into the middle of the viewport, as far as the ends allow. Call this only when the
    // content and the viewport have been laid out.
    void centreOn(const Rectangle& part);
    Event<Vec2> onScrolled;  // called with the new normalizedPosition when it has changed

    Vec2 velocity() const { return _velocity; }  // the speed of the content, in units a second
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
    float _deceleration = 0.135f;  // the share of the content's speed that is left after a second
    float _elasticity = 0.1f;      // seconds in which the content comes about 60 % of the way back from beyond an end
    float _wheelStep = 120;
    float _fading = 72;  // how far from an edge of the viewport the content begins to fade

private:
    Vec2 hidden() const;  // how much larger the content is than the viewport
    // Returns how far the content must come back if, once moved by `move`, it lies beyond an end.
    Vec2 missing(Vec2 move = {}) const;
    void moveBy(Vec2 way);
    void roll(float seconds);
    void fade();

    Ref<Mask> _mask;
    bool _isDragged = false, _isRolling = false;
    Vec2 _grip;  // the way from the content's place to the finger's
    Vec2 _velocity, _lastPlace, _lastPosition;
};
