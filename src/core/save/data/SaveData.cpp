#include "core/save/data/SaveData.h"

template const Type& typeOf<SaveData>();
