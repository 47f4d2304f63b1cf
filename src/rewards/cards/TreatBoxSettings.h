#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/text/LocID.h"
#include "core/types/RewardTypes.h"
#include "core/types/StatTypes.h"
#include "engine/data/content.h"

// A kind of treat box: which stat it improves until the level ends, and by how much.
struct TreatBoxData : AssetObject {
    LocID DisplayName;
    TreatBoxStatTypes TreatStatType{};
    std::string IconAddress;
    float BaseMultiplier = 0;
    float AdWatchMultiplier = 0;  // multiplies the bonus if the player watches an ad
};

struct TreatBoxMappingData {
    ObstacleRewardTypes TreatBoxType{};
    Asset<struct TreatBoxData> TreatBoxData;
    FIELDS(TreatBoxType, TreatBoxData)
};

// Maps obstacle rewards to treat boxes. Each reward and each stat may be listed only once.
struct TreatBoxSettings : AssetObject, IDynamicConfig {
    std::vector<TreatBoxMappingData> AllTreatBoxMappedData;

    const TreatBoxMappingData* TryGetMapping(ObstacleRewardTypes type) const;
    const TreatBoxMappingData* TryGetMapping(TreatBoxStatTypes stat) const;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
