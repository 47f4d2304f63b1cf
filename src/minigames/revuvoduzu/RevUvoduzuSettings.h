#pragma once
#include <memory>

#include "minigames/revuvoduzu/track/RevUvoduzuLevelTileSettings.h"
#include "minigames/rewarded/MiniGameRewardSettings.h"

// One track of the crowd runner, and what designers ask about it: how large can the crowd get? With "like" and
// "IsMirrored", a file of one line is a second one.
struct RevUvoduzuSettings : StandardRewardedMiniGameSettings {
    bool IsMirrored = false;
    std::vector<std::unique_ptr<RevUvoduzuLevelTileSettings>> LevelTiles;  // from the start to the end
    MiniGameTypes MiniGameType() const override { return MiniGameTypes::RevUvoduzu; }

    // The crowd after one way through the gates and fights so far. Obstacles are left out, and nobody falls below 1.
    struct PathNode {
        int num = 1;
        int gateLaneID = -1;     // behind a wall
        int previousIndex = -1;  // in the layer before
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
