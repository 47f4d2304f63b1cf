#pragma once
#include "core/save/data/Record.h"
#include "core/save/data/VariantSet.h"

struct InventorySaveData {
    Saved<VariantSet> Items;  // null until items are first saved
    FIELDS(Items)
};
