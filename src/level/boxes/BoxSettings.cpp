#include "level/boxes/BoxSettings.h"

#include <algorithm>

CONTENT(BoxSettings, AllBoxTypes, BoxCountLimit, BoxSpawningTweenSettings, BoxOpenParticle)

// A corrupt save may contain an unknown type. The box is shown anyway, because the player owns its contents.
const AssetReference& BoxSettings::GetBoxModel(RewardBoxTypes boxType) const {
    const auto found = std::ranges::find(AllBoxTypes, boxType, &BoxPrefabHolder::BoxType);
    return (found == AllBoxTypes.end() ? AllBoxTypes.at(0) : *found).BoxModelPrefab;
}

void BoxSettings::Loaded(const Json& json, FieldReader& reader) {
    using enum RewardBoxTypes;
    for (const RewardBoxTypes type : {NormalBox, TimerBox, BonusBox}) {
        if (!std::ranges::count(AllBoxTypes, type, &BoxPrefabHolder::BoxType))
            reader.error(json, format("AllBoxTypes has no {}", enumName(type)));
    }
}
