#include "debug/pages/minigames/RunnerAnalysis.h"

#include <algorithm>

#include "debug/console/PrintoutBuilder.h"
#include "minigames/revuvoduzu/RevUvoduzuSettings.h"
#include "minigames/revuvoduzu/track/RevUvoduzuLevelTileSettings.h"

using PathNode = RevUvoduzuSettings::PathNode;
using PathLayers = std::vector<RevUvoduzuSettings::PathLayer>;

static std::string PathTo(const PathLayers& layers, size_t layer, const PathNode& node) {
    if (node.previousIndex < 0) return std::string(node.optionName);
    return format("{} -> {}", PathTo(layers, layer - 1, layers[layer - 1][size_t(node.previousIndex)]),
                  node.optionName);
}

static const char* KindOfTile(const RevUvoduzuLevelTileSettings* tile) {
    if (dynamic_cast<const RevUvoduzuLevelTileSettings_Gate*>(tile)) return "Gate";
    if (dynamic_cast<const RevUvoduzuLevelTileSettings_JubbleGroup*>(tile)) return "Fight";
    return dynamic_cast<const RevUvoduzuLevelTileSettings_End*>(tile) ? "End" : nullptr;
}

std::string AnalyseRunnerPaths(const RevUvoduzuSettings& track) {
    const PathLayers layers = track.GetPossiblePaths(int(track.LevelTiles.size()) - 1);
    const size_t last = layers.size() - 1;
    PrintoutBuilder out;
    out.line("Rev Uvoduzu Debug Data {}", track.name()).line("");
    for (size_t tile = 0, next = 1; tile < track.LevelTiles.size(); ++tile) {
        const char* kind = KindOfTile(track.LevelTiles[tile].get());
        if (!kind) continue;
        const size_t layer = kind == std::string_view("End") ? last : std::min(next++, last);
        int least = 0, most = 0, deaths = 0;  // `least` is 0 until a crowd size has been found
        for (const PathNode& node : layers[layer]) {
            if (node.num > 0 && (least == 0 || node.num < least)) least = node.num;
            most = std::max(most, node.num);
        }
        for (size_t i = 0; i <= layer; ++i) deaths += int(std::ranges::count(layers[i], 0, &PathNode::num));
        out.line("Tile[{}]_{}: Min={}, Max={}, Possible Win Combinations: {}, Possible Deaths: {}", tile, kind, least,
                 most, layers[layer].size(), deaths);
    }
    out.line("");
    if (!layers[last].empty()) {
        out.row("Best Path", PathTo(layers, last, *std::ranges::max_element(layers[last], {}, &PathNode::num)));
        out.row("Worst Path", PathTo(layers, last, *std::ranges::min_element(layers[last], {}, &PathNode::num)));
    }
    out.line("").line("All Death Paths: ");
    for (size_t layer = 0; layer <= last; ++layer) {
        for (const PathNode& node : layers[layer]) {
            if (node.num == 0) out.line("{}", PathTo(layers, layer, node));
        }
    }
    return out.text();
}
