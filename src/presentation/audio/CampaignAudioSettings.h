#pragma once
#include "core/config/IDynamicConfig.h"
#include "engine/data/content.h"

// Where the sounds of a campaign or an event come from.
struct CampaignAudioSettings : AssetObject, IDynamicConfig {
    std::string AddressableGroup, AddressableLabel;  // the content group, and in it the banks
    bool RequiresDownload = true;
    std::string AudioLTEID;  // what sounds know the event by; its own id when empty
};
