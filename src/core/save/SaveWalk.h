#pragma once
#include "core/util/FunctionRef.h"
#include "engine/data/field_place.h"

struct AbilityLevelData;
struct SaveData;

// A field of a record in the save's tree.
struct SavedField {
    FieldPlace record;
    const Field& field;
    const SavedField* holder = nullptr;  // the field that the record lies in

    // Returns whether the field has this name: "Record.Field", or "Field" for that of any record.
    bool IsCalled(std::string_view name) const;
};

// Returns all fields of an ability's record, also those of its derived class.
FieldPlace FieldsOf(AbilityLevelData& record);

// Visits the numbers, texts and dates of a save, also those in lists, in maps and in the records of abilities.
void ForEachValue(SaveData& save, FunctionRef<void(const SavedField& field, FieldPlace value)> visit);
