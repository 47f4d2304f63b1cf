#pragma once
#include "engine/base/living.h"

// Sorts players into cohorts by what they have done. There are none yet.
class CohortingService : public Living {
public:
    void SetCohortSaveData(const std::string& /*backFillJson*/) {}
    void UpdatePlayerCohort() {}
};
