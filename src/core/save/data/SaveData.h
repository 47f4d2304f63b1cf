#pragma once
#include "core/save/data/Record.h"
#include "engine/data/fields.h"

// The root of the save tree. Whoever uses a section or an entry of a list keeps a counted reference to it, so what was
// replaced or removed meanwhile stays whole for its holders and is only no longer saved.
struct SaveData {
    Saved<struct AccountData> PlayerAccountData;  // none before the first start
    FIELDS(PlayerAccountData)
};

extern template const Type& typeOf<SaveData>();  // compiled once, as it takes long
