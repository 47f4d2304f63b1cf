#pragma once
class Rectangle;

// Interfaces of the UI views that float above level objects, such as health bars, timers and badges.

class IWorldSpaceUIInterpreter {
public:
    virtual Rectangle* RectTransform() const = 0;
    virtual void SetRectTransform(Rectangle* rectangle) = 0;  // sets the UI element that contains the view
    virtual void SetIsVisible(bool isVisible) = 0;

protected:
    ~IWorldSpaceUIInterpreter() = default;
};

class IToggleableView : public IWorldSpaceUIInterpreter {
public:
    virtual void SetVisible(bool visible) = 0;
    virtual void SetCanSee(bool canSee) = 0;  // false while the view's object is hidden, for example by fog

protected:
    ~IToggleableView() = default;
};
