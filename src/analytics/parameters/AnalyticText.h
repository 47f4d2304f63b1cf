#pragma once

#include "core/text/LetterCase.h"
#include "core/text/NumberText.h"
#include "core/types/CurrencyTypes.h"

// These functions write values in the form that events have.

inline void AddMembers(Json&) {}
template <class Value, class... Rest>
void AddMembers(Json& object, std::string_view key, Value&& value, Rest&&... rest) {
    object.members().emplace_back(std::string(key), Json(std::forward<Value>(value)));
    AddMembers(object, std::forward<Rest>(rest)...);
}
// Makes an object from keys and values in turn: JsonObject("id", name, "value", 3).
template <class... KeysAndValues>
Json JsonObject(KeysAndValues&&... keysAndValues) {
    Json object = Json::object();
    object.members().reserve(sizeof...(KeysAndValues) / 2);
    AddMembers(object, std::forward<KeysAndValues>(keysAndValues)...);
    return object;
}

inline std::string FourDecimals(double number) { return ToFixedString(number, 4); }

// Writes an amount of a currency. Gold is written as a text, since it can grow beyond the numbers that readers of the
// events can handle.
inline Json AmountOf(CurrencyTypes currency, double amount) {
    return currency == CurrencyTypes::Gold ? Json(ToScientificNotation(amount)) : Json(amount);
}
