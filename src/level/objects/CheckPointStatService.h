#pragma once
#include "core/shared/StatTypes.h"
#include "engine/living.h"

// What the opened gates add to the stats of the level. Gates add nothing yet.
class CheckPointStatService : public Living {
public:
    double ModifyValue(CheckPointStatTypes, double value) const { return value; }
};
