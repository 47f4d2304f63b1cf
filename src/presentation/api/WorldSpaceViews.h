#pragma once
class Rectangle;

// The views that float over level objects: health bars, timers, badges.

class IWorldSpaceUIInterpreter {
public:
    virtual Rectangle* RectTransform() const = 0;
    virtual void SetRectTransform(Rectangle* rectangle) = 0;  // gets the element that the view is part of
    virtual void SetIsVisible(bool isVisible) = 0;

protected:
    ~IWorldSpaceUIInterpreter() = default;
};

class IToggleableView : public IWorldSpaceUIInterpreter {
public:
    virtual void SetVisible(bool visible) = 0;
    virtual void SetCanSee(bool canSee) = 0;  // whether the view's object is free of fog

protected:
    ~IToggleableView() = default;
};
