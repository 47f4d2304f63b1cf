#include "minigames/revuvoduzu/track/RevUvoduzuLevelTileSettings.h"

#include <algorithm>
#include <climits>
#include <utility>

#include "engine/base/error.h"

CONTENT(RevUvoduzuLevelTileSettings_Start)
CONTENT(RevUvoduzuLevelTileSettings_End)
CONTENT(RevUvoduzuLevelTileSettings_JubbleGroup, JubbleCount)
CONTENT(RevUvoduzuLevelTileSettings_CustomTemplate, Template, IsMirrored)
CONTENT(RevUvoduzuLevelTileSettings_Gate, TileSize, GateRatio, GateSwing, DebugParameters)
CONTENT(RevUvoduzuLevelTileSettings_Empty, TileSize)
CONTENT(RevUvoduzuGlobalSettings, CharacterTemplate, Tries, TileTypeDefaultConfigurations, StartVisualTemplate,
        MiddleVisualTemplates, EndVisualTemplate)

int CrowdSizeAfter(int size, Operator op, int value) {
    const auto within = [](long long result) { return int(std::clamp<long long>(result, 0, INT_MAX)); };
    const long long wide = size;
    switch (op) {
        case Operator::Add: return within(wide + value);
        case Operator::Multiply: return within(wide * value);
        case Operator::Subtract: return within(wide - value);
        case Operator::Divide: return value ? within(wide / value) : size;
    }
    throw Error("op is out of range: {}", int(op));
}

const AssetReference& RevUvoduzuLevelTileSettings::GetTilePrefab(const RevUvoduzuGlobalSettings& catalogue) const {
    if (const AssetReference* found = catalogue.PrefabOf(TileType())) return *found;
    throw Error("{} has no prefab for {}", catalogue.address(), enumName(TileType()));
}

RevUvoduzuLevelTileTypes RevUvoduzuLevelTileSettings_Gate::TileType() const {
    switch (TileSize) {
        case Gates::Half: return RevUvoduzuLevelTileTypes::Gate_Half;
        case Gates::Quarter: return RevUvoduzuLevelTileTypes::Gate_Quarter;
        case Gates::QuarterWithWall: return RevUvoduzuLevelTileTypes::Gate_Quarter_With_Wall;
        default: return RevUvoduzuLevelTileTypes::Gate_Full;
    }
}

void RevUvoduzuLevelTileSettings_Gate::Mirror() {
    GateRatio = 1 - GateRatio;
    GateSwing = -GateSwing;
    RevUvoduzuGateParameters& gate = DebugParameters;
    std::swap(gate.leftOperator, gate.rightOperator);
    std::swap(gate.leftValue, gate.rightValue);
    std::swap(gate.removeLeftGate, gate.removeRightGate);
}

RevUvoduzuLevelTileTypes RevUvoduzuLevelTileSettings_Empty::TileType() const {
    switch (TileSize) {
        case ::TileSize::Half: return RevUvoduzuLevelTileTypes::Empty_Half;
        case ::TileSize::Quarter: return RevUvoduzuLevelTileTypes::Empty_Quarter;
        default: return RevUvoduzuLevelTileTypes::Empty_Full;
    }
}

const AssetReference* RevUvoduzuGlobalSettings::PrefabOf(RevUvoduzuLevelTileTypes type) const {
    const auto found =
        std::ranges::find(TileTypeDefaultConfigurations, type, &RevUvoduzuLevelTileDefaultConfiguration::TileType);
    return found == TileTypeDefaultConfigurations.end() ? nullptr : &found->Template;
}

void RevUvoduzuGlobalSettings::Loaded(const Json& json, FieldReader& reader) {
    using enum RevUvoduzuLevelTileTypes;
    for (const auto type : {Start, JubbleGroup, EndGate, Gate_Full, Gate_Half, Gate_Quarter, Gate_Quarter_With_Wall,
                            Empty_Full, Empty_Half, Empty_Quarter}) {
        if (!PrefabOf(type)) reader.error(json, format("there is no prefab for {}", enumName(type)));
    }
    if (MiddleVisualTemplates.empty()) reader.error(json, "there are no MiddleVisualTemplates");
}
