#pragma once
#include "core/save/data/Record.h"
#include "engine/data/fields.h"

// The root of the save tree. Whoever uses a section or an entry of a list keeps a counted reference to it. So a record
// that is replaced or removed stays valid for them, but is no longer saved.
struct SaveData {
    Saved<struct AccountData> PlayerAccountData;  // none while there is no game
    FIELDS(PlayerAccountData)
};

extern template const Type& typeOf<SaveData>();  // compiled once, as it takes long
