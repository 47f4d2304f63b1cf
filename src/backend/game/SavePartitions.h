#pragma once
#include "engine/data/json.h"

// The save can be stored on the backend in parts, so that only changed parts are uploaded. Each part is a JSON tree
// like the save, but with only some of its branches. The last part, "SavePart_Other", contains the rest.

std::vector<std::string> SavePartitionKeys();
Json SplitSave(Json save);  // returns an object with the parts by key
