#pragma once
#include "core/types/GridVector.h"
#include "presentation/api/WorldSpaceViews.h"

// What floats over a building or a gate that can be activated.
class IActivatableView : public IToggleableView {
public:
    virtual void ShowPopup() = 0;                 // as its button does
    virtual void SetIdPos(GridVector idPos) = 0;  // the cell that its button activates

protected:
    ~IActivatableView() = default;
};

// What floats over a building or a gate that is still covered by its obstacle.
class IInactiveActivatorView : public IToggleableView {
public:
    virtual void ShowPopup() = 0;  // as its button does
    virtual void SetIdPos(GridVector idPos) = 0;

protected:
    ~IInactiveActivatorView() = default;
};

// A thing with such views. A touch of its doors or walls is as good as one of the sign that floats over it.
class IHasSign {
public:
    virtual void PressSign() = 0;           // the one that is seen now
    virtual bool AnswersTouch() const = 0;  // false once the thing is open or gone, and workers may stand there

protected:
    ~IHasSign() = default;
    template <class View>
    static void Press(const Ref<View>& sign) {
        if (sign && sign->RectTransform()->object().activeInHierarchy()) sign->ShowPopup();
    }
};
