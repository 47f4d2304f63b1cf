#pragma once
#include <vector>

#include "engine/base/living_object.h"
#include "engine/math/math.h"

class SceneObject;

// A component receives touch or mouse events by deriving from one of these interfaces. An event goes to the front-most
// element under the finger or, if that has no such component, to the nearest ancestor that has one. A pressed element
// captures the finger until the finger is lifted or drags something else.

struct Touch {
    Vec2 position;  // in screen pixels
    Vec2 start;     // where the finger touched down
    Vec2 step;      // the movement since the previous frame
};

class Pressable {
public:
    virtual void OnPointerDown(const Touch& touch) = 0;
    virtual void OnPointerUp(const Touch& touch) = 0;  // also called when the finger starts to drag another element

protected:
    ~Pressable() = default;
};

class Clickable {
public:
    virtual void OnPointerClick(const Touch& touch) = 0;  // called when the element was pressed and released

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
    // Returns whether the component handles a drag in this direction. If not, the next Draggable around it is asked.
    virtual bool takesDrag(Vec2 direction) const = 0;
    // Called when a finger touches the element and may start to drag it. Returns true if the touch only stops the
    // element's movement and should press nothing.
    virtual bool OnHold() { return false; }
    virtual void OnDragBegin(const Touch& touch) = 0;
    virtual void OnDrag(const Touch& touch) = 0;
    virtual void OnDragEnd(const Touch& touch) = 0;

protected:
    ~Draggable() = default;
};

class Scrollable {
public:
    virtual bool OnWheel(float notches) = 0;  // returns false to pass the event on to the next Scrollable around it

protected:
    ~Scrollable() = default;
};

// Gives the player feedback when a control has rejected a press. Add it to the object of the control.
class RejectedPressListener {
public:
    virtual void OnPressedTooSoon() = 0;

protected:
    ~RejectedPressListener() = default;
};

// Redirects touches on its element to one object inside it, such as the button of an offer. Other clickable objects
// inside still receive their own touches.
class TouchRedirect {
public:
    virtual SceneObject* aim() const = 0;  // the object that receives the touches; null: no redirection

protected:
    ~TouchRedirect() = default;
};

// Returns whether a press at this point counts as intended for the object: the player must have seen the object there
// for long enough. A press in a series of taps may need longer, because the player may still be aiming at what was
// there before.
bool canMean(Vec2 screenPoint, const SceneObject& object);

// Returns whether the finger has moved far enough from where it touched down to count as a drag instead of a press.
bool isPastDragThreshold();

// Returns all elements at this point whose own graphics take presses, from front to back.
std::vector<SceneObject*> elementsAt(Vec2 screenPoint);
// Returns the element that a touch at this point targets, or null. A touch just outside a small control still targets
// it, unless the touch is on another control.
SceneObject* touchedAt(Vec2 screenPoint);

// Sends touch and mouse events to the elements, once per frame.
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
    // The element where the finger touched down, and those that received the press and the hover event.
    Ref<SceneObject> _touched, _pressed, _hovered;
    Ref<SceneObject> _clicked;  // the element that receives a pending click as soon as it can be used
    Ref<Draggable> _dragged;
    bool _isHeld = false, _isDragged = false;
    bool _meansWhatLiesBehind = false;  // the touch began on something that is closing, and targets what is behind it
    bool _pressesNothing = false;       // the touch only stops a scrolling list, or was rejected
};
