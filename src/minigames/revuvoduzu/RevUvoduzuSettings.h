#pragma once
#include <memory>

#include "minigames/revuvoduzu/track/RevUvoduzuLevelTileSettings.h"
#include "minigames/rewarded/MiniGameRewardSettings.h"

// One track of the crowd runner. For designers, it also works out how large the crowd can get. Its mirror image is a
// file of one line, with "like" and "IsMirrored".
struct RevUvoduzuSettings : StandardRewardedMiniGameSettings {
    bool IsMirrored = false;
    std::vector<std::unique_ptr<RevUvoduzuLevelTileSettings>> LevelTiles;  // the tiles from the start to the end
    MiniGameTypes MiniGameType() const override { return MiniGameTypes::RevUvoduzu; }

    // The size of the crowd after one possible way through the gates and fights so far. Obstacles are left out, and no
    // size falls below 1.
    struct PathNode {
        int num = 1;
        int gateLaneID = -1;     // stands for a wall and one of its sides; -1 without a wall
        int previousIndex = -1;  // the index of the node before, in the previous layer
        std::string_view optionName = "Start";
    };
    using PathLayer = std::vector<PathNode>;

    static int ApplyOperator(int size, Operator op, int value);
    std::vector<PathLayer> GetPossiblePaths(int tileIndex) const;  // a layer for each gate and fight up to this tile
    bool TryGetGateOrdinalThroughIndex(int gateIndex, int& min, int& max, int& deaths, int& combinations) const;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;

private:
    bool _hasTurned = false;
};
