#include "minigames/jubbledrop/JubbleDropSettings.h"

#include <algorithm>
#include <utility>

#include "engine/base/log.h"

CONTENT(JubbleDropVisualSettings, AllBalls, AllGateVisuals)
CONTENT(JubbleDropSettings, BASE(StandardRewardedMiniGameSettings), IsMirrored, AllVisuals, Background,
        AllDestroyedGates, AllGiantGates, AllLaunchPadGates, AllLockedGates, AllMultiplierGates, AllRewardGates,
        AllWallS)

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

void JDGateBaseData::Mirror() {
    Position.x = -Position.x;
    MoveEndPosition.x = -MoveEndPosition.x;
    std::swap(ShowLeftSide, ShowRightSide);
}

void JDWallData::Mirror() {
    JDGateBaseData::Mirror();
    if (WallType == JDLevelTypes::DiagonalWall_R) {
        WallType = JDLevelTypes::DiagonalWall_L;
    } else if (WallType == JDLevelTypes::DiagonalWall_L) {
        WallType = JDLevelTypes::DiagonalWall_R;
    }
}

template <class Board, class Action>
static void ForEachGate(Board& board, Action act) {
    const auto visit = [&act](auto& list) {
        for (auto& gate : list) act(gate);
    };
    visit(board.AllDestroyedGates);
    visit(board.AllGiantGates);
    visit(board.AllLaunchPadGates);
    visit(board.AllLockedGates);
    visit(board.AllMultiplierGates);
    visit(board.AllRewardGates);
    visit(board.AllWallS);
}

std::vector<const JDGateBaseData*> JubbleDropSettings::AllGates() const {
    std::vector<const JDGateBaseData*> all;
    ForEachGate(*this, [&all](const JDGateBaseData& gate) { all.push_back(&gate); });
    return all;
}

// Loaded can run more than once, but must not mirror the gates twice.
void JubbleDropSettings::Loaded(const Json& json, FieldReader& reader) {
    StandardRewardedMiniGameSettings::Loaded(json, reader);
    if (std::exchange(_hasTurned, IsMirrored) == IsMirrored) return;
    ForEachGate(*this, [](JDGateBaseData& gate) { gate.Mirror(); });
}
