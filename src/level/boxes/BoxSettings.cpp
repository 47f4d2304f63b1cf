#include "level/boxes/BoxSettings.h"

#include <algorithm>

CONTENT(BoxSettings, AllBoxTypes, BoxCountLimit, BoxSpawningTweenSettings, BoxOpenParticle)

// A damaged save may name a type that does not exist. Its box is shown all the same, as the player owns what is inside.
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
