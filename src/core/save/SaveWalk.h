#pragma once
#include "core/util/FunctionRef.h"
#include "engine/data/typed_pointer.h"

struct AbilityLevelData;
struct SaveData;

// A field of a record in the save's tree.
struct SaveFieldPath {
    TypedPointer record;
    const Field& field;
    const SaveFieldPath* holder = nullptr;  // the field that contains the record; null for the root

    // Returns whether the field has this name, given as "Record.Field" or, for any record, as "Field".
    bool IsCalled(std::string_view name) const;
};

// Returns all fields of an ability's record, including those of its derived class.
TypedPointer FieldsOf(AbilityLevelData& record);

// Visits the leaf values of a save, such as numbers, flags, strings, ids and dates, including those in lists, in maps
// and in the records of abilities. The keys of maps are not visited.
void ForEachValue(SaveData& save, FunctionRef<void(const SaveFieldPath& field, TypedPointer value)> visit);
