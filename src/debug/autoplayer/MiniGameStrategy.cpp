#include "debug/autoplayer/MiniGameStrategy.h"

#include <algorithm>

#include "engine/canvas/screen.h"
#include "engine/input/pointer.h"
#include "minigames/jubbledrop/JDManager.h"
#include "minigames/jubbledrop/scenery/JDBackground.h"
#include "minigames/revuvoduzu/RevUvoduzuMinigameManager.h"
#include "minigames/revuvoduzu/crowd/RevUvoduzuPlayer.h"
#include "minigames/revuvoduzu/track/RevUvoduzuTrackTriggers.h"

static std::vector<float> BestSides(const RevUvoduzuSettings& track) {
    const auto layers = track.GetPossiblePaths(int(track.LevelTiles.size()) - 1);
    const auto* node = &*std::ranges::max_element(layers.back(), {}, &RevUvoduzuSettings::PathNode::num);
    std::vector<float> sides;
    for (size_t layer = layers.size() - 1; layer > 0; node = &layers[--layer][size_t(node->previousIndex)]) {
        if (node->optionName != "Fight") sides.insert(sides.begin(), node->optionName == "LeftGate" ? -1 : 1);
    }
    return sides;
}

MiniGameStrategy::MiniGameStrategy(const MiniGameManager& game)
    : _game(dynamic_cast<const StandardRewardedMiniGameManager*>(&game)),
      _board(dynamic_cast<const JDManager*>(&game)),
      _track(dynamic_cast<const RevUvoduzuMinigameManager*>(&game)) {}

bool MiniGameStrategy::IsOver() const { return !_game || _game->GameEnded(); }

std::optional<Vec2> MiniGameStrategy::Aim() {
    if (IsOver()) return {};
    if (_board) return _board->Background().ToScreen({0, 12, 0});
    if (!_track || !_track->GameStarted()) return {};
    if (_sides.empty()) {
        _sides = BestSides(_track->Track());
        _gates = _track->object().allBelow<RevUvoduzuGate>();
        _obstacles = _track->object().allBelow<RevUvoduzuObstacle>();
    }
    // Touch down at the crowd's position first, and then drag the crowd to where it should be on the track.
    const float place = Pointer::current().held() ? PlaceOnTrack() : _track->Player().object().position().x;
    constexpr float unitsAcrossTheScreen = 9;
    const Rect middle = Screen::current().area();
    return Vec2{middle.center().x + place / unitsAcrossTheScreen * middle.width, middle.y + 0.3f * middle.height};
}

float MiniGameStrategy::PlaceOnTrack() const {
    const auto gate = std::ranges::find(_gates, false, &RevUvoduzuGate::Triggered);
    if (gate == _gates.end()) return 0;
    const float behind = _track->Player().object().position().z - 1.5f;
    const auto obstacle =
        std::ranges::find_if(_obstacles, [=](auto* each) { return each->object().position().z > behind; });
    if (obstacle != _obstacles.end()) {
        const Vec3 place = (*obstacle)->object().position();
        if (place.z < (*gate)->object().position().z) return place.x < 0 ? 3 : -3;
    }
    return 1.8f * _sides.at(size_t(gate - _gates.begin()));
}
