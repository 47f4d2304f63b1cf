#pragma once
#include <map>

#include "analytics/ClaimAnalyticEvent.h"
#include "core/shared/CurrencyTypes.h"
#include "core/shared/Flags.h"

ENUM(TransactionClassificationTypes, FromIncomeGenerator = 4, FromDestroyedObstacle = 8)
FLAGS(TransactionClassificationTypes)

ENUM(TransactionCategoryTypes, SOFT, HARD, FAILEDIAP)

struct TransactionAnalyticEvent {
    TransactionClassificationTypes TransactionClassification{};
    TransactionMethodTypes TransactionMethod = TransactionMethodTypes::SOURCE;
    TransactionCategoryTypes TransactionCategory = TransactionCategoryTypes::SOFT;
    std::map<CurrencyTypes, double> ProductRef;
};
