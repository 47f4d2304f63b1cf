#pragma once
#include "core/text/LetterCase.h"
#include "engine/base/format.h"
#include "rewards/api/RewardData.h"

// These functions build the analytics parameters of rewards. Do not change the names that they use, however odd:
// reports depend on them.

Json RewardReport(std::initializer_list<Json::Member> values);  // {"i1": {"id": …}}
std::string ReportedName(ElementId id);                         // the element's name, or its number if it has none
Json ReportedRange(const RewardAmountRange& range, int stage);

template <class Enum>
std::string ReportedId(const char* prefix, Enum value) {
    return format("{}_{}", prefix, enumName(value));
}
