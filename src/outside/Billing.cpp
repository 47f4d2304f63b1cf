#include "outside/Billing.h"

const char* NameOf(SubscriptionState state) {
    switch (state) {
        case SubscriptionState::Unsubscribed: return "Unsubscribed";
        case SubscriptionState::Subscribed: return "Subscribed";
        case SubscriptionState::Expired: return "Expired";
        case SubscriptionState::Cancelled: return "Cancelled";
        case SubscriptionState::IntroductoryPeriod: return "IntroductoryPeriod";
        case SubscriptionState::FreeTrial: return "FreeTrial";
        default: return "Unknown";
    }
}
