#pragma once

#include "core/text/LetterCase.h"
#include "core/text/NumberText.h"
#include "core/types/CurrencyTypes.h"

// These functions format values for analytics events.

inline void AddMembers(Json&) {}
template <class Value, class... Rest>
void AddMembers(Json& object, std::string_view key, Value&& value, Rest&&... rest) {
    object.members().emplace_back(std::string(key), Json(std::forward<Value>(value)));
    AddMembers(object, std::forward<Rest>(rest)...);
}
// Creates a JSON object from alternating keys and values: JsonObject("id", name, "value", 3).
template <class... KeysAndValues>
Json JsonObject(KeysAndValues&&... keysAndValues) {
    Json object = Json::object();
    object.members().reserve(sizeof...(KeysAndValues) / 2);
    AddMembers(object, std::forward<KeysAndValues>(keysAndValues)...);
    return object;
}

inline std::string FourDecimals(double number) { return ToFixedString(number, 4); }

// Returns a currency amount as JSON. Gold is written as a string, because its amounts can be too large for the systems
// that read the events.
inline Json AmountOf(CurrencyTypes currency, double amount) {
    return currency == CurrencyTypes::Gold ? Json(ToScientificNotation(amount)) : Json(amount);
}
