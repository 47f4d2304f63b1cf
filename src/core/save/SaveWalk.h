#pragma once
#include "core/util/FunctionRef.h"
#include "engine/data/typed_pointer.h"

struct AbilityLevelData;
struct SaveData;

// A field of a record in the save's tree.
struct SaveFieldPath {
    TypedPointer record;
    const Field& field;
    const SaveFieldPath* holder = nullptr;  // the field that the record lies in

    // Returns whether the field has this name: "Record.Field", or "Field" for that of any record.
    bool IsCalled(std::string_view name) const;
};

// Returns all fields of an ability's record, also those of its derived class.
TypedPointer FieldsOf(AbilityLevelData& record);

// Visits the numbers, texts and dates of a save, also those in lists, in maps and in the records of abilities.
void ForEachValue(SaveData& save, FunctionRef<void(const SaveFieldPath& field, TypedPointer value)> visit);
