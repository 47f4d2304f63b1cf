#include "core/save/data/SaveData.h"

#include "core/save/data/AccountData.h"

template const Type& typeOf<SaveData>();
