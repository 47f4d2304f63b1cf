#pragma once
#include "core/save/data/Record.h"
#include "core/types/GridVector.h"

struct IncomeGeneratorData {
    static constexpr GridVector StarterIdPos{-1, -1};  // of the building that every level begins with
    GridVector IdPos;
    int LevelIndex = -1;  // before the first level
    int64_t LastPayoutTicks = 0;
    int AssignedWorkerId = -1;
    bool ManuelGenerated = false;  // its income waits to be collected
    bool ReadyToActivate = false;
    bool AbilitiesWait = false;  // it was activated, and those that respond to that have not had their turn
    FIELDS("I", IdPos, "L", LevelIndex, "P", LastPayoutTicks, "AW", AssignedWorkerId, "MG", ManuelGenerated, "RTA",
           ReadyToActivate, "ABW", AbilitiesWait)
};

struct AllIncomeGeneratorData {
    Records<IncomeGeneratorData> IncomeGeneratorDataList;
    double UnseenSeconds = 0, UnseenGold = 0;  // time away and its income, which no greeting has told of yet
    FIELDS("A", IncomeGeneratorDataList, "B", UnseenSeconds, "C", UnseenGold)
};
