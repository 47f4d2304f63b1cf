#pragma once
#include "engine/data/fields.h"

// JSON that has something in every field of a record and of all records below it: lists and maps with `length`
// entries, and no value twice, as far as its type allows.
Json fullJson(const Type& record, int length);
