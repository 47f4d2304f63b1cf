#pragma once
#include "core/types/GridVector.h"
#include "presentation/api/WorldSpaceViews.h"

// The floating view above a building or gate whose obstacle has been cleared.
class IActivatableView : public IToggleableView {
public:
    virtual void ShowPopup() = 0;                 // Acts like a tap on the view's button.
    virtual void SetIdPos(GridVector idPos) = 0;  // Sets the cell of the building or gate that the view belongs to.

protected:
    ~IActivatableView() = default;
};

// The floating view above a building or gate whose obstacle has not been cleared yet.
class IInactiveActivatorView : public IToggleableView {
public:
    virtual void ShowPopup() = 0;  // Opens the same popup as the view's button.
    virtual void SetIdPos(GridVector idPos) = 0;

protected:
    ~IInactiveActivatorView() = default;
};

// The model of a building, gate or magic obstacle. A tap on it usually acts like a tap on its floating view.
class IActivatableModel {
public:
    // Acts like a tap on the floating view. A building that is already active wobbles instead.
    virtual void PressFloatingView() = 0;
    // Returns whether the object reacts to touches. An open checkpoint or a removed magic obstacle does not, because
    // workers can stand there.
    virtual bool AnswersTouch() const = 0;

protected:
    ~IActivatableModel() = default;
    template <class View>
    static void Press(const Ref<View>& view) {
        if (view && view->RectTransform()->object().activeInHierarchy()) view->ShowPopup();
    }
};
