#pragma once
#include "engine/data/fields.h"

// The player has linked the game with an account elsewhere.
struct AccountLinkEvent {
    struct Parameters {
        std::string linkageSourceId, linkageDestinationId, linkageTimestamp, sourceID;
        FIELDS(linkageSourceId, linkageDestinationId, linkageTimestamp, sourceID)
    };
    std::string AccountLinkStatus;
    Parameters AccountLinkParameters;
};
