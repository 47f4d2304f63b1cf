#pragma once
#include "engine/base/ref.h"
#include "engine/canvas/rectangle.h"

// Base class of UI views that float above objects in the level. `View` is the interface through which an object uses
// its view.
template <class View>
class FloatingView : public Component, public View {
public:
    Rectangle* RectTransform() const override { return _rectTransform.get(); }
    void SetRectTransform(Rectangle* rectangle) override { _rectTransform = rectangle; }
    void SetIsVisible(bool isVisible) override { object().setActive(isVisible); }

private:
    Ref<Rectangle> _rectTransform;
};

// A floating view that can be switched on and off. It is also hidden while fog covers its object.
template <class View>
class ToggleableView : public FloatingView<View> {
public:
    void SetIsVisible(bool isVisible) override {
        _visible = isVisible;
        this->object().setActive(_visible && _canSee);
    }
    void SetVisible(bool visible) override { SetIsVisible(visible); }
    void SetCanSee(bool canSee) override {
        _canSee = canSee;
        SetIsVisible(_visible);
    }

private:
    bool _visible = false, _canSee = true;
};
