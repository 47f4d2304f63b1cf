#include "presentation/input/SalesTurn.h"

#include "core/time/GameStateMessages.h"
#include "engine/base/game.h"
#include "engine/input/pointer.h"
#include "level/api/MarkerMessages.h"
#include "presentation/input/GameStateService.h"

SalesTurn::SalesTurn() {
    on([this](const OnMarkerPlacedByPlayerEvent&) { _hasSold = false; });
    on([this](const GameStateUpdatedEvent&) { _freeSince = Game::current().time(); });
}

void SalesTurn::Tick() {
    if (Pointer::current().isUsed()) _freeSince = Game::current().time();
}

bool SalesTurn::Take() {
    if (_hasSold || !IsQuietFor(Delay)) return false;
    return _hasSold = true;
}

bool SalesTurn::IsQuietFor(double seconds) const {
    return _gameState->IsOnMainHudAndNotInteracting(true) && Game::current().time() - _freeSince >= seconds;
}
