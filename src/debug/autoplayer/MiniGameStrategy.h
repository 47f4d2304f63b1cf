#pragma once
#include <optional>
#include <vector>

#include "engine/base/living_object.h"
#include "engine/math/math.h"

class JDManager;
class MiniGameManager;
class RevUvoduzuGate;
class RevUvoduzuMinigameManager;
class RevUvoduzuObstacle;
class StandardRewardedMiniGameManager;

// Knows where a finger belongs in a mini-game: the cart stands still above the middle of its board, and the crowd runs
// through the better side of each gate, past what stands in its way.
class MiniGameStrategy {
public:
    explicit MiniGameStrategy(const MiniGameManager& game);
    std::optional<Vec2> Aim();  // Returns the finger's place in pixels; none before the game and after it.
    bool IsOver() const;

private:
    float PlaceOnTrack() const;

    Ref<const StandardRewardedMiniGameManager> _game;
    const JDManager* _board;  // at least one of these is null
    const RevUvoduzuMinigameManager* _track;
    std::vector<float> _sides;  // the better side of each gate, from the first to the last: -1 or 1
    std::vector<RevUvoduzuGate*> _gates;
    std::vector<RevUvoduzuObstacle*> _obstacles;
};
