#pragma once
#include "engine/base/scope.h"

class GameStateService;

// Lets those who offer something for gems or money unasked come one at a time: after all that the player has won, and
// then none before they have played on.
class SalesTurn : public Living, public Tickable {
public:
    SalesTurn();
    void Tick() override;
    bool Take();  // whoever gets true has had the turn, and shows its popup now
    // For all else that comes unasked and has buttons: whether nobody has touched anything for so long.
    bool IsQuietFor(double seconds) const;

private:
    // Seconds without a touch, in which what was won has its turn, and whoever is about to touch something does.
    static constexpr double Delay = 4;
    double _freeSince = 0;  // or busy
    bool _hasSold = false;  // since the player has last moved a worker
    Inject<GameStateService> _gameState;
};
