#pragma once
#include "engine/data/fields.h"

// The player has exchanged the game on this device for the one of their games account. Published when the program has
// started again.
struct AccountLinkEvent {
    struct Parameters {
        std::string linkageSourceId, linkageDestinationId, linkageTimestamp, sourceID;
        FIELDS(linkageSourceId, linkageDestinationId, linkageTimestamp, sourceID)
    };
    std::string AccountLinkStatus;
    Parameters AccountLinkParameters;
};
