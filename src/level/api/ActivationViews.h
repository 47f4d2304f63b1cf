#pragma once
#include "core/types/GridVector.h"
#include "presentation/api/WorldSpaceViews.h"

// The view that floats over a building or a gate that can be activated.
class IActivatableView : public IToggleableView {
public:
    virtual void ShowPopup() = 0;                 // Opens the same popup as the view's button.
    virtual void SetIdPos(GridVector idPos) = 0;  // Sets the cell that the view's button activates.

protected:
    ~IActivatableView() = default;
};

// The view that floats over a building or a gate that is still covered by its obstacle.
class IInactiveActivatorView : public IToggleableView {
public:
    virtual void ShowPopup() = 0;  // Opens the same popup as the view's button.
    virtual void SetIdPos(GridVector idPos) = 0;

protected:
    ~IInactiveActivatorView() = default;
};

// The model of a building, gate or magic obstacle that has a floating view. A touch of the model counts as a touch of
// that view.
class IActivatableModel {
public:
    // Does the same as a touch of the floating view. A building that works already has none, and wobbles.
    virtual void PressFloatingView() = 0;
    // Tells whether the thing reacts to touches. An open checkpoint or a removed magic obstacle does not, as workers
    // can stand there.
    virtual bool AnswersTouch() const = 0;

protected:
    ~IActivatableModel() = default;
    template <class View>
    static void Press(const Ref<View>& view) {
        if (view && view->RectTransform()->object().activeInHierarchy()) view->ShowPopup();
    }
};
