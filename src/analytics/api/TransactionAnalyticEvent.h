#pragma once
#include "analytics/api/ClaimAnalyticEvent.h"
#include "core/types/CurrencyTypes.h"
#include "core/util/Flags.h"

ENUM(TransactionClassificationTypes, FromStartingNewLevel = 2, FromIncomeGenerator = 4, FromDestroyedObstacle = 8)
FLAGS(TransactionClassificationTypes)

ENUM(TransactionCategoryTypes, SOFT, HARD, FAILEDIAP)

struct TransactionAnalyticEvent {
    TransactionClassificationTypes TransactionClassification{};
    TransactionMethodTypes TransactionMethod = TransactionMethodTypes::SOURCE;
    TransactionCategoryTypes TransactionCategory = TransactionCategoryTypes::SOFT;
    CurrencyAmounts ProductRef;
};
