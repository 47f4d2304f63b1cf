#pragma once
#include <vector>

#include "engine/base/living.h"
#include "engine/math/math.h"

class SceneObject;

// What a component hears of the finger, or of the mouse, when it derives from one of these interfaces. It comes to the
// front-most element under the finger or, if that does not care, to the nearest one around it that does. What was
// pressed keeps the finger until it is released.

struct Touch {
    Vec2 position;  // pixels of the screen
    Vec2 start;     // where the finger came down
    Vec2 step;      // since the frame before
};

class Pressable {
public:
    virtual void OnPointerDown(const Touch& touch) = 0;
    virtual void OnPointerUp(const Touch& touch) = 0;  // also when a drag takes the finger away

protected:
    ~Pressable() = default;
};

class Clickable {
public:
    virtual void OnPointerClick(const Touch& touch) = 0;  // pressed and released on it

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
    // Whether it follows a finger that moves this way; if not, the next one around it is asked.
    virtual bool takesDrag(Vec2 direction) const = 0;
    // The finger came down in it and may begin to drag. True: this touch only stopped what moved, and presses nothing.
    virtual bool OnHold() { return false; }
    virtual void OnDragBegin(const Touch& touch) = 0;
    virtual void OnDrag(const Touch& touch) = 0;
    virtual void OnDragEnd(const Touch& touch) = 0;

protected:
    ~Draggable() = default;
};

class Scrollable {
public:
    virtual bool OnWheel(float notches) = 0;  // false: the next one around it is asked

protected:
    ~Scrollable() = default;
};

// Stands beside a control that lets the player see when it has not taken a press.
class Refusing {
public:
    virtual void OnPressedTooSoon() = 0;

protected:
    ~Refusing() = default;
};

// A finger anywhere on it means one thing in it.
class Tile {
public:
    virtual SceneObject* aim() const = 0;  // null: nothing special

protected:
    ~Tile() = default;
};

// A touch is meant for what could be seen where it came down. Whether a finger that comes down at this point now can
// mean the object: it has been seen for long enough, and those who tap on and on mean what was there when they began.
bool canMean(Vec2 screenPoint, const SceneObject& object);

// Whether the finger is so far from where it came down that it drags; nearer, it still presses.
bool hasStrayed();

// All elements under a point that take presses, the front-most first.
std::vector<SceneObject*> elementsAt(Vec2 screenPoint);
// The element that a finger at this point means. A small control is also meant by a finger beside it, unless that is on
// another one.
SceneObject* touchedAt(Vec2 screenPoint);

// Brings the finger to the elements, once in each frame.
class TouchRouter : public Living {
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
    Ref<SceneObject> _touched, _pressed, _hovered;  // what lay under the finger, and who was told
    Ref<SceneObject> _clicked;                      // whom to tell of a click, once it can be used
    Ref<Draggable> _dragged;
    bool _isHeld = false, _isDragged = false;
    bool _meansWhatLiesBehind = false;  // of something that leaves
    bool _pressesNothing = false;       // the finger came down to stop a rolling list, or could not mean what is there
};
