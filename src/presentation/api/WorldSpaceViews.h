#pragma once
class Rectangle;

// The views of level objects that float over them: health bars, timers, badges.

class IWorldSpaceUIInterpreter {
public:
    virtual Rectangle* RectTransform() const = 0;
    virtual void SetRectTransform(Rectangle* rectangle) = 0;  // called with the rectangle of the whole element
    virtual void SetIsVisible(bool isVisible) = 0;

protected:
    ~IWorldSpaceUIInterpreter() = default;
};

class IToggleableView : public IWorldSpaceUIInterpreter {
public:
    virtual void SetVisible(bool visible) = 0;
    virtual void SetCanSee(bool canSee) = 0;  // whether the fog leaves the view's object free

protected:
    ~IToggleableView() = default;
};
