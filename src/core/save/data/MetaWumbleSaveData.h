#pragma once
#include "core/config/ElementId.h"
#include "core/save/data/Record.h"

struct MetaWumbleSaveData {
    ElementId ID;
    int Level = 0;
    int Amount = 0;  // copies collected towards the next level
    bool IsNew = true;
    FIELDS("A", ID, "B", Level, "C", Amount, "D", IsNew)
};

struct AllMetaWumbleSaveData {
    Records<MetaWumbleSaveData> SaveDataList;
    int LastNewSeenAmount = 0;  // how many Wumbles were new when the player last viewed them
    bool BackFillApplied = false;
    FIELDS("A", SaveDataList, "B", LastNewSeenAmount, "C", BackFillApplied)
};
