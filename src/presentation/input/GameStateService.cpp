#include "presentation/input/GameStateService.h"

#include "core/time/ITimeService.h"
#include "engine/base/log.h"
#include "outside/CrashReport.h"
#include "presentation/input/InputService.h"
#include "tutorial/api/FTUEMessages.h"

// Touches are held back by the program's start at first.
GameStateService::GameStateService() : _touchBlock(InputBlockerHolder::OfOthers(*InputService::BlockTouchInputs)) {
    on([this](const StartedFTUEEvent&) { _ftueRunning = true; });
    on([this](const CompletedFTUEEvent&) { _ftueRunning = false; });
    on(&GameStateService::OnUpdateState);
}

// Not injected: what the clock needs may need this service.
void GameStateService::Start() { on(_scope->get<ITimeService>().OnUpdate, &GameStateService::Update); }

void GameStateService::Update() {
    if (_interactionTimer < InteractionDelay) _interactionTimer += Game::current().frameTime();
}

void GameStateService::OnUpdateState(const UpdateGameStateEvent& message) {
    const GameStateTypes previous = _lastGameState = _currentGameState;
    if (!message.ReturnToLastState) {
        _currentGameState = message.GameState;
        _gameStatesStack.push_back(previous);
    } else if (_gameStatesStack.empty()) {
        return logWarning("Game Stack for Gate States is empty but trying to pop");
    } else {
        _currentGameState = _gameStatesStack.back();
        _gameStatesStack.pop_back();
    }
    const bool inLevel = _currentGameState == GameStateTypes::MainGameplay;
    if (inLevel) _gameStatesStack.clear();
    _crashReport->LogBreadCrumb(format("GameState: {}", enumName(_currentGameState)));

    if (inLevel) {
        _touchBlock = {};
    } else if (previous == GameStateTypes::MainGameplay) {
        _touchBlock = InputService::GetInputBlockerHolder();
    }
    publish(GameStateUpdatedEvent{.NewGameState = _currentGameState, .PreviousGameState = previous});
}

bool GameStateService::IsOnMainHudAndNotInteracting(bool checkFTUEIsActive) {
    if (_interactionCounter > 0) return false;
    if (_currentGameState != GameStateTypes::MainGameplay || !InputService::CanTap() ||
        (checkFTUEIsActive && _ftueRunning)) {
        _interactionTimer = 0;
        return false;
    }
    return _interactionTimer >= InteractionDelay;
}

GameStateInteractionHolder GameStateService::GetInteractionStateHolder() { return GameStateInteractionHolder(*this); }
