#pragma once
#include "analytics/ClaimAnalyticEvent.h"
#include "core/shared/CurrencyTypes.h"
#include "core/shared/Flags.h"

ENUM(TransactionClassificationTypes, FromStartingNewLevel = 2, FromIncomeGenerator = 4, FromDestroyedObstacle = 8)
FLAGS(TransactionClassificationTypes)

ENUM(TransactionCategoryTypes, SOFT, HARD, FAILEDIAP)

struct TransactionAnalyticEvent {
    TransactionClassificationTypes TransactionClassification{};
    TransactionMethodTypes TransactionMethod = TransactionMethodTypes::SOURCE;
    TransactionCategoryTypes TransactionCategory = TransactionCategoryTypes::SOFT;
    CurrencyAmounts ProductRef;
};
