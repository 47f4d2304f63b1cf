#pragma once
#include <string>

// The messages by which the backend client tells the game what has happened.

struct ServerInitStartEvent {};
struct ServerInitCompleteEvent {
    double InitTime = 0;  // seconds
};

struct SocialUserLoggedInEvent {
    std::string AccountType;
    bool NewLink = false;
};
// A login succeeded after earlier ones had failed because the service was not available.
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
struct CloudscriptErrorEvent {};  // a function on the backend failed; the inventory may have changed all the same
