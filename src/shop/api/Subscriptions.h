#pragma once
#include "core/time/DurationISO8601.h"
#include "outside/Billing.h"

// The state and current billing period of a subscription.
struct SubscriptionInformation {
    SubscriptionState State = SubscriptionState::Unsubscribed;
    DateTime PeriodEnd;
    DurationISO8601 PeriodLength, Deferral;  // `Deferral` postpones PeriodEnd

    DateTime PeriodStart() const { return PeriodEnd + Deferral - PeriodLength; }
};
