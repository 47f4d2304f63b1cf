#pragma once
#include "core/text/LetterCase.h"
#include "engine/base/format.h"
#include "rewards/api/RewardData.h"

// How kinds of rewards describe themselves to analytics. Reports rely on the names used here, even on the odd ones.

Json RewardReport(std::initializer_list<Json::Member> values);  // {"i1": {"id": …}}
std::string ReportedName(ElementId id);                         // the element's name, or its number if it has none
Json ReportedRange(const RewardAmountRange& range, int stage);

template <class Enum>
std::string ReportedId(const char* prefix, Enum value) {
    return format("{}_{}", prefix, enumName(value));
}
