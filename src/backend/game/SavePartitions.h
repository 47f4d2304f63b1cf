#pragma once
#include "engine/data/json.h"

// The backend can keep the save in parts, so that only those that have changed are sent. A part is a tree like the save
// itself, with some of its branches; the last one, "SavePart_Other", has the rest.

std::vector<std::string> SavePartitionKeys();
Json SplitSave(Json save);  // returns an object with the parts by key
