#include "level/boxes/BoxSettings.h"

#include "engine/base/error.h"

CONTENT(BoxSettings, AllBoxTypes, BoxCountLimit, BoxSpawningTweenSettings, BoxOpenParticle)

const AssetReference& BoxSettings::GetBoxModel(RewardBoxTypes boxType) const {
    for (const BoxPrefabHolder& holder : AllBoxTypes) {
        if (holder.BoxType == boxType) return holder.BoxModelPrefab;
    }
    throw Error("BoxSettings has no {}", enumName(boxType));
}
