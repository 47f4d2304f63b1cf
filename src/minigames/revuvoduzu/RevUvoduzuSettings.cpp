#include "minigames/revuvoduzu/RevUvoduzuSettings.h"

#include <algorithm>
#include <utility>

#include "minigames/revuvoduzu/crowd/CrowdFormation.h"

CONTENT(RevUvoduzuSettings, BASE(StandardRewardedMiniGameSettings), IsMirrored, LevelTiles)

int RevUvoduzuSettings::ApplyOperator(int size, Operator op, int value) {
    return std::max(1, CrowdSizeAfter(size, op, value));
}

std::vector<RevUvoduzuSettings::PathLayer> RevUvoduzuSettings::GetPossiblePaths(int tileIndex) const {
    std::vector<PathLayer> layers{{PathNode()}};
    int wallGroup = -1;  // index of the layer where the current wall began, or -1
    for (int i = 0; i <= tileIndex; ++i) {
        const RevUvoduzuLevelTileSettings* tile = LevelTiles.at(size_t(i)).get();
        const int wallBefore = std::exchange(wallGroup, -1);
        PathLayer layer;
        const auto add = [&](RevUvoduzuGateOption option, int lane, std::string_view name) {
            if (option.IsRemoved) option = {}, name = "None";
            for (int from = 0; const PathNode& node : layers.back()) {
                if (wallBefore < 0 || lane < 0 || node.gateLaneID == lane)
                    layer.push_back({ApplyOperator(node.num, option.Op, option.Value), lane, from, name});
                ++from;
            }
        };
        if (const auto* group = dynamic_cast<const RevUvoduzuLevelTileSettings_JubbleGroup*>(tile)) {
            add({Operator::Subtract, group->JubbleCount}, -1, "Fight");
        } else if (const auto* gate = dynamic_cast<const RevUvoduzuLevelTileSettings_Gate*>(tile)) {
            const bool isWalled = gate->TileSize == Gates::QuarterWithWall;
            if (isWalled) wallGroup = wallBefore >= 0 ? wallBefore : int(layers.size());
            add(gate->DebugParameters.Right(), isWalled ? wallGroup * 2 : -1, "RightGate");
            add(gate->DebugParameters.Left(), isWalled ? wallGroup * 2 + 1 : -1, "LeftGate");
        } else {
            continue;
        }
        layers.push_back(std::move(layer));
    }
    return layers;
}

bool RevUvoduzuSettings::TryGetGateOrdinalThroughIndex(int gateIndex, int& min, int& max, int& deaths,
                                                       int& combinations) const {
    const PathLayer last = GetPossiblePaths(gateIndex).back();
    const auto [smallest, largest] = std::ranges::minmax(last, {}, &PathNode::num);
    min = smallest.num;
    max = largest.num;
    deaths = 0;  // sizes are clamped to at least 1
    combinations = int(last.size());
    return true;
}

void RevUvoduzuSettings::Loaded(const Json& json, FieldReader& reader) {
    StandardRewardedMiniGameSettings::Loaded(json, reader);
    std::erase(LevelTiles, nullptr);  // tiles of an unknown type, which have been logged
    // Loaded can run more than once, but must not mirror twice.
    if (std::exchange(_hasTurned, IsMirrored) != IsMirrored) {
        for (const auto& tile : LevelTiles) tile->Mirror();
    }
    const Json& tiles = json["LevelTiles"];
    if (LevelTiles.empty() || LevelTiles.front()->TileType() != RevUvoduzuLevelTileTypes::Start ||
        LevelTiles.back()->TileType() != RevUvoduzuLevelTileTypes::EndGate)
        reader.error(json, "the LevelTiles must begin with a start and finish with an end");
    for (const auto& tile : LevelTiles) {
        if (const auto* gate = dynamic_cast<const RevUvoduzuLevelTileSettings_Gate*>(tile.get())) {
            for (const RevUvoduzuGateOption& option : {gate->DebugParameters.Left(), gate->DebugParameters.Right()}) {
                if (!option.IsRemoved && option.Value < 1) reader.error(tiles, "a gate has a value below 1");
            }
        }
        const auto* group = dynamic_cast<const RevUvoduzuLevelTileSettings_JubbleGroup*>(tile.get());
        if (group && group->JubbleCount > CrowdFormation::Slots)
            reader.error(tiles, format("a group of {} enemies is too large", group->JubbleCount));
    }
}
