#pragma once
#include "core/time/DurationISO8601.h"
#include "outside/Billing.h"

// How a subscription stands, by the store's word.
struct SubscriptionInformation {
    SubscriptionState State = SubscriptionState::Unsubscribed;
    DateTime PeriodEnd;
    DurationISO8601 PeriodLength, Deferral;  // the second is added to this period

    DateTime PeriodStart() const { return PeriodEnd + Deferral - PeriodLength; }
};
