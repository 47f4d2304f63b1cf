#pragma once
#include "engine/data/fields.h"

// The saved game on this device was replaced with the one from the player's linked account. Published after the
// restart.
struct AccountLinkEvent {
    struct Parameters {
        std::string linkageSourceId, linkageDestinationId, linkageTimestamp, sourceID;
        FIELDS(linkageSourceId, linkageDestinationId, linkageTimestamp, sourceID)
    };
    std::string AccountLinkStatus;
    Parameters AccountLinkParameters;
};
