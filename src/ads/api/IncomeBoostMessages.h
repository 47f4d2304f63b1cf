#pragma once
#include "core/save/data/Record.h"
#include "core/types/GridVector.h"
#include "core/types/OfferTypes.h"

struct IncomeBoost;

struct IncomeBoostActivatedEvent {
    IncomeBoostTypes BoostType{};
    Saved<IncomeBoost> Boost;
};
struct IncomeBoostDeactivatedEvent {
    IncomeBoostTypes BoostType{};
    Saved<IncomeBoost> Boost;  // none if the save had lost it
};

// No popup hides the level any more: buildings may show that they are boosted.
struct BoosterAllowEffectsEvent {
    GridVector specificFactoryGridVector;  // (0, 0), where none may stand, means all

    bool IsFor(GridVector idPos) const {
        return specificFactoryGridVector == GridVector() || specificFactoryGridVector == idPos;
    }
};
struct BoosterShowLongEffectsEvent {};  // a boost has just begun
