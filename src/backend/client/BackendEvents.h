#pragma once
#include <string>

struct ServerInitStartEvent {};
struct ServerInitCompleteEvent {
    double InitTime = 0;  // seconds
};

struct SocialUserLoggedInEvent {
    std::string AccountType;
    bool NewLink = false;
};
// Reports earlier logins that failed because the backend was unavailable. Published once a login succeeds.
struct LoginFailedEvent {
    int64_t SecondsSinceFirstAttempt = 0;
    int AttemptCount = 0;
};

struct UserDataUpdatedEvent {};  // the player's data was loaded or has changed
struct CurrencyReceivedEvent {
    std::string CurrencyCode;
    int Amount = 0;
};
struct CurrencySpentEvent {
    std::string CurrencyCode;
    int Amount = 0;
};
struct CloudscriptErrorEvent {};  // a cloud function failed; it may still have changed the inventory
