#pragma once
#include "engine/base/scope.h"

class GameStateService;

// Lets those who offer something for gems or money unasked come one at a time: after all that the player has won, and
// then none before they have played on.
class SalesTurn : public Living {
public:
    SalesTurn();
    bool Take();  // whoever gets true has had the turn, and shows its popup now

private:
    static constexpr double Delay = 2;  // seconds of freedom, in which what was won has its turn
    double _freeSince = 0;              // or busy
    bool _hasSold = false;              // since the player has last moved a worker
    Inject<GameStateService> _gameState;
};
