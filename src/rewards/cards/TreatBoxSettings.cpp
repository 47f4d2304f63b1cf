#include "rewards/cards/TreatBoxSettings.h"

#include "engine/base/format.h"

CONTENT(TreatBoxData, DisplayName, TreatStatType, IconAddress, BaseMultiplier, AdWatchMultiplier)
CONTENT(TreatBoxSettings, AllTreatBoxMappedData)

const TreatBoxMappingData* TreatBoxSettings::TryGetMapping(ObstacleRewardTypes type) const {
    for (const TreatBoxMappingData& mapping : AllTreatBoxMappedData) {
        if (mapping.TreatBoxType == type) return &mapping;
    }
    return nullptr;
}

const TreatBoxMappingData* TreatBoxSettings::TryGetMapping(TreatBoxStatTypes stat) const {
    for (const TreatBoxMappingData& mapping : AllTreatBoxMappedData) {
        if (mapping.TreatBoxData && mapping.TreatBoxData->TreatStatType == stat) return &mapping;
    }
    return nullptr;
}

void TreatBoxSettings::Loaded(const Json& json, FieldReader& reader) {
    for (const TreatBoxMappingData& mapping : AllTreatBoxMappedData) {
        const std::string type = enumName(mapping.TreatBoxType);
        if (!mapping.TreatBoxData)
            reader.error(json, format("{} has no TreatBoxData", type));
        else if (TryGetMapping(mapping.TreatBoxType) != &mapping ||
                 TryGetMapping(mapping.TreatBoxData->TreatStatType) != &mapping)
            reader.error(json, format("{} or its stat is listed twice", type));
    }
    std::erase_if(AllTreatBoxMappedData, [](const TreatBoxMappingData& mapping) { return !mapping.TreatBoxData; });
}
