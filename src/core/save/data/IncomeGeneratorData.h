#pragma once
#include "core/save/data/Record.h"
#include "core/types/GridVector.h"

struct IncomeGeneratorData {
    static constexpr GridVector StarterIdPos{-1, -1};  // the id of the building that every level starts with
    GridVector IdPos;
    int LevelIndex = -1;  // -1 until the building is opened
    int64_t LastPayoutTicks = 0;
    int AssignedWorkerId = -1;
    bool ManuelGenerated = false;  // the building's income is waiting to be collected
    bool ReadyToActivate = false;
    bool AbilitiesWait = false;  // the building was activated, but the abilities that respond to that have not run yet
    FIELDS("I", IdPos, "L", LevelIndex, "P", LastPayoutTicks, "AW", AssignedWorkerId, "MG", ManuelGenerated, "RTA",
           ReadyToActivate, "ABW", AbilitiesWait)
};

struct AllIncomeGeneratorData {
    Records<IncomeGeneratorData> IncomeGeneratorDataList;
    double UnseenSeconds = 0, UnseenGold = 0;  // time away, and the income from it, not yet shown to the player
    FIELDS("A", IncomeGeneratorDataList, "B", UnseenSeconds, "C", UnseenGold)
};
