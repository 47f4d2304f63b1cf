#pragma once
#include "engine/canvas/rectangle.h"
#include "engine/canvas/touch.h"

class Mask;

// Moves its content behind a window: a finger drags it, it rolls on after that, and beyond its ends it is drawn back.
// The content lies directly in the window, which hides the rest of it with a Mask. It fades at an edge beyond which it
// goes on.
class ScrollView : public Component, public Draggable, public Scrollable {
public:
    Rectangle& content() const { return *_content; }
    Rectangle& viewport() const { return _viewport ? *_viewport : *object().rectangle(); }

    // Which part is seen: (0, 0) is the lower left end, (1, 1) the upper right one. A list begins at 1.
    Vec2 normalizedPosition() const;
    void setNormalizedPosition(Vec2 position);
    void setVerticalPosition(float position) { setNormalizedPosition({normalizedPosition().x, position}); }
    void centreOn(const Rectangle& part);  // as far as the ends allow; both have been laid out
    Event<Vec2> onScrolled;                // whenever the content lies elsewhere

    Vec2 velocity() const { return _velocity; }  // of the content, in units a second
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

    Ref<Rectangle> _content, _viewport;  // without a viewport it is the window itself
    bool _horizontal = false, _vertical = true;
    float _deceleration = 0.135f;  // the share of its speed that is left after a second
    float _elasticity = 0.1f;      // about how long it takes to come back from beyond an end, in seconds
    float _wheelStep = 120;
    float _fading = 72;  // how far from its edge it begins to fade

private:
    Vec2 hidden() const;                 // how much larger the content is than the window
    Vec2 missing(Vec2 move = {}) const;  // what brings it back from beyond its ends, after a move
    void moveBy(Vec2 way);
    void roll(float seconds);
    void fade();

    Ref<Mask> _mask;
    bool _isDragged = false, _isRolling = false;
    Vec2 _grip;  // the finger's place, seen from the content's
    Vec2 _velocity, _lastPlace, _lastPosition;
};
