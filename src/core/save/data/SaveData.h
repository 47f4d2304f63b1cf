#pragma once
#include "core/save/data/Record.h"
#include "engine/data/fields.h"

// The root of the save tree. Code that uses a record keeps a reference-counted pointer to it. So a record that is
// replaced or removed stays valid there, but is no longer saved.
struct SaveData {
    Saved<struct AccountData> PlayerAccountData;  // null while there is no game
    FIELDS(PlayerAccountData)
};

extern template const Type& typeOf<SaveData>();  // compiled only once, because it is slow to compile
