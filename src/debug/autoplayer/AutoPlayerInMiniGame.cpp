#include "debug/autoplayer/AutoPlayerInMiniGame.h"

#include "debug/autoplayer/AutoPlayerInputSystem.h"
#include "debug/autoplayer/AutoPlayerService.h"
#include "minigames/MiniGameManager.h"

void AutoPlayerInMiniGame::Tick() {
    const auto* game = _scope->find<MiniGameManager>();
    if (!game || !_autoPlayer->IsRunning()) return;
    if (!_strategy) _strategy.emplace(*game);
    if (const std::optional<Vec2> aim = _strategy->Aim()) {
        _isHolding ? _finger->SetHandAtPosition(*aim) : _finger->TapAtPosition(*aim);
        _isHolding = true;
    } else if (_isHolding) {
        _finger->Withdraw();
        _isHolding = false;
    } else if (_strategy->IsOver()) {
        _popupCloser->ClearWay();
    }
}
