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

// Makes buildings play their boost effect. Published when a popup closes, so that the player can see the effect.
struct BoosterAllowEffectsEvent {
    GridVector specificFactoryGridVector;  // the cell of the building, or (0, 0) for all buildings

    bool IsFor(GridVector idPos) const {
        return specificFactoryGridVector == GridVector() || specificFactoryGridVector == idPos;
    }
};
struct BoosterShowLongEffectsEvent {};  // makes the UI play the long boost effect
