#pragma once
#include <string>

// The player has linked the game with an account elsewhere.
struct AccountLinkEvent {
    struct Parameters {
        std::string linkageSourceId, linkageDestinationId, linkageTimestamp, sourceID;
    };
    std::string AccountLinkStatus;
    Parameters AccountLinkParameters;
};
