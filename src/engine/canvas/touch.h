#pragma once
#include <vector>

#include "engine/base/living_object.h"
#include "engine/math/math.h"

class SceneObject;

// A component hears of the finger, or of the mouse, by deriving from one of these interfaces. An event goes to the
// front-most element under the finger or, if this has no such component, to the nearest element around it that has one.
// A pressed element keeps the finger until the finger is lifted or drags something else.

struct Touch {
    Vec2 position;  // pixels of the screen
    Vec2 start;     // where the finger came down
    Vec2 step;      // how far the finger has moved since the frame before
};

class Pressable {
public:
    virtual void OnPointerDown(const Touch& touch) = 0;
    virtual void OnPointerUp(const Touch& touch) = 0;  // also called when a drag takes the finger away

protected:
    ~Pressable() = default;
};

class Clickable {
public:
    virtual void OnPointerClick(const Touch& touch) = 0;  // the finger came down and was lifted on the element

protected:
    ~Clickable() = default;
};

class Hoverable {
public:
    virtual void OnPointerEnter(const Touch& touch) = 0;
    virtual void OnPointerExit(const Touch& touch) = 0;

protected:
    ~Hoverable() = default;
};

class Draggable {
public:
    // Whether the component follows a finger that moves this way. If it does not, the next Draggable around it is
    // asked.
    virtual bool takesDrag(Vec2 direction) const = 0;
    // Called when the finger has come down in the element and may begin to drag it. Returns true if this touch only
    // stops a movement and should press nothing.
    virtual bool OnHold() { return false; }
    virtual void OnDragBegin(const Touch& touch) = 0;
    virtual void OnDrag(const Touch& touch) = 0;
    virtual void OnDragEnd(const Touch& touch) = 0;

protected:
    ~Draggable() = default;
};

class Scrollable {
public:
    virtual bool OnWheel(float notches) = 0;  // returns false if the next Scrollable around it should be asked

protected:
    ~Scrollable() = default;
};

// Stands beside a control and lets the player see that the control has not taken a press.
class RejectedPressListener {
public:
    virtual void OnPressedTooSoon() = 0;

protected:
    ~RejectedPressListener() = default;
};

// Makes a touch anywhere on its element count as a touch on one object in it, such as the button of an offer. Whatever
// else can be clicked there still gets its own touches.
class TouchRedirect {
public:
    virtual SceneObject* aim() const = 0;  // the object that is meant; null: the finger means what it touches

protected:
    ~TouchRedirect() = default;
};

// Whether a finger that comes down at this point now can be meant for the object. The player must have seen the object
// for long enough. A player who taps again and again still means what was there at the first tap.
bool canMean(Vec2 screenPoint, const SceneObject& object);

// Whether the finger has moved so far from where it came down that it drags. Until then, it still presses.
bool isPastDragThreshold();

// Returns all elements at this point whose own graphics take presses, the front-most first.
std::vector<SceneObject*> elementsAt(Vec2 screenPoint);
// The element that a finger at this point means. A small control is also meant by a finger beside it, unless the finger
// is on another control.
SceneObject* touchedAt(Vec2 screenPoint);

// Tells the elements once in each frame what the finger does.
class TouchRouter : public LivingObject {
public:
    TouchRouter();
    ~TouchRouter() override { end(); }

private:
    void step();
    void reachWhatLayBehind();
    void press();
    void drag();
    void release();
    void click();
    void hover();
    SceneObject* touchedNow() const;
    void turnWheel(float notches);

    Touch _touch;
    // The element where the finger came down, and those that were told of the press and of the hovering.
    Ref<SceneObject> _touched, _pressed, _hovered;
    Ref<SceneObject> _clicked;  // the element that is told of a click as soon as it can be used
    Ref<Draggable> _dragged;
    bool _isHeld = false, _isDragged = false;
    bool _meansWhatLiesBehind = false;  // the finger came down on something that closes, and means what lies behind it
    bool _pressesNothing = false;       // the finger came down to stop a rolling list, or could not mean what is there
};
