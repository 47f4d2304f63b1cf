#pragma once
#include "core/save/data/AccountData.h"

// The root of the save tree. Every section that services keep hold of is a Record, counted by who refers to it: one
// that was replaced stays whole for whoever still holds it, and is only no longer saved. Copies of the root share the
// account.
struct SaveData {
    Saved<AccountData> PlayerAccountData;  // none before the first start
    FIELDS(PlayerAccountData)
};

extern template const Type& typeOf<SaveData>();  // compiled once, as it takes long
