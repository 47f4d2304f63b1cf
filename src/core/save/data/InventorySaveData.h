#pragma once
#include "core/save/data/Record.h"
#include "core/save/data/VariantSet.h"

struct InventorySaveData {
    Saved<VariantSet> Items;  // none until the inventory is first opened
    FIELDS(Items)
};
