#pragma once
#include <string>

#include "core/time/DateTime.h"

// The last three are Subscribed with one more bit.
enum class SubscriptionState : unsigned {
    Unknown = 0,
    Unsubscribed = 1,
    Subscribed = 2,
    Expired = 4,
    Cancelled = 0x20000002,
    IntroductoryPeriod = 0x40000002,
    FreeTrial = 0x80000002
};

struct SubscriptionInformation {
    SubscriptionState State = SubscriptionState::Unsubscribed;
    DateTime PeriodEnd;
};

// A product that removes the advertisements, as the player owns it.
struct AdFreePurchase {
    std::string ProductId;
    bool IsSubscription = false;
    SubscriptionInformation Subscription;
};
