#pragma once
#include "core/time/DurationISO8601.h"
#include "outside/Billing.h"

// What the store says of a subscription.
struct SubscriptionInformation {
    SubscriptionState State = SubscriptionState::Unsubscribed;
    DateTime PeriodEnd;
    DurationISO8601 PeriodLength, Deferral;  // `Deferral` is added to PeriodEnd

    DateTime PeriodStart() const { return PeriodEnd + Deferral - PeriodLength; }
};
