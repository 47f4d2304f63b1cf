#pragma once
#include "engine/canvas/rectangle.h"
#include "engine/canvas/touch.h"

// Something that a finger can use: a button, a switch, a slider. It takes touches on at least 120 x 120 units.
class Control : public Component, public Pressable, public Hoverable {
public:
    bool interactable() const { return _interactable; }
    void setInteractable(bool interactable);
    bool usable() const;     // whether it is interactable and running, and the groups around it let it be used now
    bool isOpening() const;  // whether it will be usable once the groups around it have opened
    // Returns false for a control that takes taps, but does not look like a button.
    virtual bool looksPressable() const { return true; }
    bool pressed() const { return _isPressed; }
    virtual float sunk() const { return 0; }  // how far its content has sunk below the area that takes touches

    void OnPointerDown(const Touch& touch) override;
    void OnPointerUp(const Touch& touch) override;
    void OnPointerEnter(const Touch& touch) override;
    void OnPointerExit(const Touch& touch) override;

    bool isNear(Vec2 screenPoint) const;

protected:
    void Awake() override;
    void OnDisable() override;
    virtual void lookChanged() {}  // called when `pressed`, `interactable` or the hovering has changed

    bool isSunk() const { return _isPressed && _isHovered; }
    bool isHovered() const { return _isHovered; }

    bool _interactable = true;

private:
    void setTouched(bool isPressed, bool isHovered);
    bool _isPressed = false, _isHovered = false;
};
