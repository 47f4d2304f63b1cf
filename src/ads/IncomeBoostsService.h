#pragma once
#include "core/shared/OfferTypes.h"
#include "engine/living.h"

struct IncomeBoostActivatedEvent {
    IncomeBoostTypes BoostType{};
    double Boost = 1;
};
struct IncomeBoostDeactivatedEvent {
    IncomeBoostTypes BoostType{};
    double Boost = 1;
};

// Boosts that multiply the income for some time. Nothing starts one yet.
class IncomeBoostsService : public Living {
public:
    double GetIncomeBoostMultiplier(IncomeBoostTypes) const { return 1; }
};
