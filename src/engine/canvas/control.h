#pragma once
#include "engine/canvas/rectangle.h"
#include "engine/canvas/touch.h"

// An element that the player can use, such as a button, toggle or slider. Its hit area is at least 120 x 120 units.
class Control : public Component, public Pressable, public Hoverable {
public:
    bool interactable() const { return _interactable; }
    void setInteractable(bool interactable);
    bool usable() const;     // whether it is interactable, running and not blocked by a group around it
    bool isOpening() const;  // whether it will be usable once the groups around it have opened
    // Returns false for a control that takes taps, but does not look like a button.
    virtual bool looksPressable() const { return true; }
    bool pressed() const { return _isPressed; }
    virtual float sunk() const { return 0; }  // how far its content is drawn below the hit area while pressed

    void OnPointerDown(const Touch& touch) override;
    void OnPointerUp(const Touch& touch) override;
    void OnPointerEnter(const Touch& touch) override;
    void OnPointerExit(const Touch& touch) override;

    bool isNear(Vec2 screenPoint) const;

protected:
    void Awake() override;
    void OnDisable() override;
    virtual void lookChanged() {}  // called when the pressed, hovered or interactable state has changed

    bool isSunk() const { return _isPressed && _isHovered; }
    bool isHovered() const { return _isHovered; }

    bool _interactable = true;

private:
    void setTouched(bool isPressed, bool isHovered);
    bool _isPressed = false, _isHovered = false;
};
