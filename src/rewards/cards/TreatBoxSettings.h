#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/text/LocID.h"
#include "core/types/RewardTypes.h"
#include "core/types/StatTypes.h"
#include "engine/data/content.h"

// A treat box: which stat it improves for the rest of a level, and by how much.
struct TreatBoxData : AssetObject {
    LocID DisplayName;
    TreatBoxStatTypes TreatStatType{};
    std::string IconAddress;
    float BaseMultiplier = 0;
    float AdWatchMultiplier = 0;  // the bonus is multiplied by this after a video
};

struct TreatBoxMappingData {
    ObstacleRewardTypes TreatBoxType{};
    Asset<struct TreatBoxData> TreatBoxData;
    FIELDS(TreatBoxType, TreatBoxData)
};

// Which box each kind of obstacle reward stands for. No kind and no stat comes twice.
struct TreatBoxSettings : AssetObject, IDynamicConfig {
    std::vector<TreatBoxMappingData> AllTreatBoxMappedData;

    const TreatBoxMappingData* TryGetMapping(ObstacleRewardTypes type) const;
    const TreatBoxMappingData* TryGetMapping(TreatBoxStatTypes stat) const;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
