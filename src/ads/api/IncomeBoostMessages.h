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
    Saved<IncomeBoost> Boost;  // empty if the save no longer has the boost
};

// Buildings may now show that they are boosted, because no popup hides the level any more.
struct BoosterAllowEffectsEvent {
    GridVector specificFactoryGridVector;  // the cell of the building, or (0, 0) for all buildings

    bool IsFor(GridVector idPos) const {
        return specificFactoryGridVector == GridVector() || specificFactoryGridVector == idPos;
    }
};
struct BoosterShowLongEffectsEvent {};  // a boost has just begun
