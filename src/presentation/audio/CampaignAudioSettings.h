#pragma once
#include "core/config/IDynamicConfig.h"
#include "engine/data/content.h"

// Says where the sounds of a campaign or an event come from.
struct CampaignAudioSettings : AssetObject, IDynamicConfig {
    std::string AddressableGroup, AddressableLabel;  // the content group, and the label of the sound banks
    bool RequiresDownload = true;
    std::string AudioLTEID;  // the event whose music and ambience this event borrows; empty if it has its own
};
