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

// Decides where the bot's finger should be in a mini-game. On the drop board, it holds the cart above the centre. In
// the crowd runner, it steers through the better side of each gate and around obstacles.
class MiniGameStrategy {
public:
    explicit MiniGameStrategy(const MiniGameManager& game);
    std::optional<Vec2> Aim();  // returns the finger's position in pixels, or nullopt while it should be lifted
    bool IsOver() const;

private:
    float PlaceOnTrack() const;

    Ref<const StandardRewardedMiniGameManager> _game;
    const JDManager* _board;                  // null unless this is the drop board
    const RevUvoduzuMinigameManager* _track;  // null unless this is the crowd runner
    std::vector<float> _sides;                // the better side of each gate, in order: -1 for left, 1 for right
    std::vector<RevUvoduzuGate*> _gates;
    std::vector<RevUvoduzuObstacle*> _obstacles;
};
