#pragma once
#include "core/types/GridVector.h"
#include "presentation/api/WorldSpaceViews.h"

// What floats over a building or a gate that can be activated.
class IActivatableView : public IToggleableView {
public:
    virtual void SetEndOfVS(bool isEndOfCampaign) = 0;  // the last gate of the last level says that more is coming
    virtual void SetIdPos(GridVector idPos) = 0;        // the cell that its button activates

protected:
    ~IActivatableView() = default;
};

// What floats over one that is still covered.
class IInactiveActivatorView : public IToggleableView {
public:
    virtual void SetIdPos(GridVector idPos) = 0;

protected:
    ~IInactiveActivatorView() = default;
};
