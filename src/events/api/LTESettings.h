#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/text/LocID.h"
#include "core/types/EventTypes.h"
#include "engine/data/content.h"

// One limited-time event. Its id names the event's campaign among the settings.
struct LTESettings : AssetObject, IDynamicConfig {
    std::string LTEID;
    LocID DisplayName, DescriptionName;
    Asset<struct CardData> UniqueCardReward;  // that only this event gives, if there is one
    LTEPreviewScreenType LTEScreenPreview{};
};
