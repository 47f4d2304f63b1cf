#pragma once
#include "engine/data/fields.h"

// Returns JSON with a value for every field of a record and of its nested records. Lists and maps have `length`
// entries. Most numbers and texts are unique, so that a test notices mixed-up fields.
Json fullJson(const Type& record, int length);
