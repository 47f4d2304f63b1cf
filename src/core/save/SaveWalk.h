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

    // The name is "Record.Field", or "Field" for that of any record.
    bool IsCalled(std::string_view name) const;
};

// All fields of an ability's record, as what it really is.
FieldPlace FieldsOf(AbilityLevelData& record);

// Visits every number, text and date of a save, also those in lists, in maps and in the records of abilities.
void ForEachValue(SaveData& save, FunctionRef<void(const SavedField& field, FieldPlace value)> visit);
