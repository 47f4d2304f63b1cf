#pragma once
#include <memory>

#include "minigames/revuvoduzu/track/RevUvoduzuLevelTileSettings.h"
#include "minigames/rewarded/MiniGameRewardSettings.h"

// One track of the crowd runner. Another file can reuse it with "like", and mirror it with "IsMirrored". For debug
// tools, the track also calculates the possible crowd sizes.
struct RevUvoduzuSettings : StandardRewardedMiniGameSettings {
    bool IsMirrored = false;
    std::vector<std::unique_ptr<RevUvoduzuLevelTileSettings>> LevelTiles;  // the tiles from the start to the end
    MiniGameTypes MiniGameType() const override { return MiniGameTypes::RevUvoduzu; }

    // The crowd's size (at least 1) after one possible path through the gates and fights so far. Ignores obstacles.
    struct PathNode {
        int num = 1;
        int gateLaneID = -1;     // identifies a wall and the side taken; -1 without a wall
        int previousIndex = -1;  // index of the preceding node in the previous layer
        std::string_view optionName = "Start";
    };
    using PathLayer = std::vector<PathNode>;

    static int ApplyOperator(int size, Operator op, int value);
    // Returns a layer for the start, and one for each gate and fight up to this tile.
    std::vector<PathLayer> GetPossiblePaths(int tileIndex) const;
    bool TryGetGateOrdinalThroughIndex(int gateIndex, int& min, int& max, int& deaths, int& combinations) const;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;

private:
    bool _hasTurned = false;
};
