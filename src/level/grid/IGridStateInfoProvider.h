#pragma once
#include "core/shared/GridVector.h"

class IGridStateInfoProvider {
public:
    virtual bool IsGridPositionEmpty(GridVector pos) const = 0;

protected:
    ~IGridStateInfoProvider() = default;
};
