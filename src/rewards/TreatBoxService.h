#pragma once
#include "core/types/StatTypes.h"
#include "engine/base/living.h"

// The player's treat boxes, each of which improves a stat of the level. There are none yet.
class TreatBoxService : public Living {
public:
    double ModifyValue(TreatBoxStatTypes, double value) const { return value; }
};
