#pragma once
#include "engine/base/ref.h"
#include "engine/canvas/rectangle.h"

// What all views over the things of a level have in common. `View` is the interface by which its thing knows it.
template <class View>
class FloatingView : public Component, public View {
public:
    Rectangle* RectTransform() const override { return _rectTransform.get(); }
    void SetRectTransform(Rectangle* rectangle) override { _rectTransform = rectangle; }
    void SetIsVisible(bool isVisible) override { object().setActive(isVisible); }

private:
    Ref<Rectangle> _rectTransform;
};

// One that is seen only while its thing wants it and the fog leaves it free.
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
