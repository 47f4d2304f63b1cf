#include "minigames/jubbledrop/JubbleDropSettings.h"

#include <algorithm>

#include "engine/base/log.h"

CONTENT(JubbleDropVisualSettings, AllBalls, AllGateVisuals)
CONTENT(JubbleDropSettings, BASE(StandardRewardedMiniGameSettings), AllVisuals, Background, AllDestroyedGates,
        AllGiantGates, AllLaunchPadGates, AllLockedGates, AllMultiplierGates, AllRewardGates, AllWallS)

const AssetReference* JubbleDropVisualSettings::GetVisual(JDLevelTypes type, JDGateSizes size) const {
    const auto family = std::ranges::find(AllGateVisuals, type, &JubbleDropVisualAssets::levelType);
    if (family == AllGateVisuals.end()) {
        logError("Can Not Find Jubble Drop Visual Assets in {} for {}", name(), enumName(type));
        return nullptr;
    }
    for (const JubbleDropVisualAsset& each : family->AllGateVisuals) {
        if (each.GateSize.value_or(size) == size) return &each.GateVisual;
    }
    logError("Can Not Find Jubble Drop Visual Assets in {} for {} {}", name(), enumName(type), enumName(size));
    return nullptr;
}

std::vector<const JDGateBaseData*> JubbleDropSettings::AllGates() const {
    std::vector<const JDGateBaseData*> all;
    const auto add = [&all](const auto& list) {
        for (const JDGateBaseData& gate : list) all.push_back(&gate);
    };
    add(AllDestroyedGates);
    add(AllGiantGates);
    add(AllLaunchPadGates);
    add(AllLockedGates);
    add(AllMultiplierGates);
    add(AllRewardGates);
    add(AllWallS);
    return all;
}
