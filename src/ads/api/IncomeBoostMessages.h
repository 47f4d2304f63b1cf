#pragma once
#include "core/types/GridVector.h"
#include "core/types/OfferTypes.h"

struct IncomeBoostActivatedEvent {
    IncomeBoostTypes BoostType{};
    double Boost = 1;
};
struct IncomeBoostDeactivatedEvent {
    IncomeBoostTypes BoostType{};
    double Boost = 1;
};

// No popup hides the level any more: buildings may show that they are boosted.
struct BoosterAllowEffectsEvent {
    GridVector specificFactoryGridVector;  // (0, 0), where none may stand, means all

    bool IsFor(GridVector idPos) const {
        return specificFactoryGridVector == GridVector() || specificFactoryGridVector == idPos;
    }
};
struct BoosterShowLongEffectsEvent {};  // a boost has just begun
