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

// What floats over one that is still covered.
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
    virtual void PressSign() = 0;           // of those that are seen
    virtual bool AnswersTouch() const = 0;  // until others stand on its ground

protected:
    ~IHasSign() = default;
    template <class View>
    static void Press(const Ref<View>& sign) {
        if (sign && sign->RectTransform()->object().activeInHierarchy()) sign->ShowPopup();
    }
};
