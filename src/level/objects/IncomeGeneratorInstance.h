#pragma once
#include "engine/living.h"

// A building that earns gold.
class IncomeGeneratorInstance : public Living {
public:
    bool IsStarterBuilding = false;  // every level begins with one
};
