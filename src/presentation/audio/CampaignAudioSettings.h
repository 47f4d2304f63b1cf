#pragma once
#include "core/config/IDynamicConfig.h"
#include "engine/data/content.h"

// Says where the sounds of a campaign or an event come from.
struct CampaignAudioSettings : AssetObject, IDynamicConfig {
    std::string AddressableGroup, AddressableLabel;  // the content group, and in it the banks
    bool RequiresDownload = true;
    std::string AudioLTEID;  // the event's name for the sounds; if empty, its id
};
