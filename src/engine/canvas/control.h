#pragma once
#include "engine/canvas/rectangle.h"
#include "engine/canvas/touch.h"

// What a finger can use: a button, a switch, a slider. Small ones are felt on at least 120 x 120 units.
class Control : public Component, public Pressable, public Hoverable {
public:
    bool interactable() const { return _interactable; }
    void setInteractable(bool interactable);
    bool usable() const;     // it is interactable and running, and so are all groups around it
    bool isOpening() const;  // it will be usable once the groups around it have opened
    virtual bool looksPressable() const { return true; }  // else it only takes taps anywhere
    bool pressed() const { return _isPressed; }
    virtual float sunk() const { return 0; }  // how far what is in it lies below the place where it takes touches

    void OnPointerDown(const Touch& touch) override;
    void OnPointerUp(const Touch& touch) override;
    void OnPointerEnter(const Touch& touch) override;
    void OnPointerExit(const Touch& touch) override;

    bool isNear(Vec2 screenPoint) const;

protected:
    void Awake() override;
    void OnDisable() override;
    virtual void lookChanged() {}  // it has become sunk, hovered or interactable, or is so no longer

    bool isSunk() const { return _isPressed && _isHovered; }
    bool isHovered() const { return _isHovered; }

    bool _interactable = true;

private:
    void setTouched(bool isPressed, bool isHovered);
    bool _isPressed = false, _isHovered = false;
};
