#pragma once
#include "core/config/IDynamicConfig.h"
#include "engine/data/content.h"

// Defines which sounds a campaign or event loads.
struct CampaignAudioSettings : AssetObject, IDynamicConfig {
    std::string AddressableGroup, AddressableLabel;  // the content group, and the label of the sound banks
    bool RequiresDownload = true;
    std::string AudioLTEID;  // the event whose music and ambience are reused; empty if this event has its own
};
