#pragma once
#include "core/types/StatTypes.h"
#include "engine/base/living.h"

// What the opened gates add to the stats of the level. Gates add nothing yet.
class CheckPointStatService : public Living {
public:
    double ModifyValue(CheckPointStatTypes, double value) const { return value; }
};
