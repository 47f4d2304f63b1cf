#include "presentation/input/GameStateService.h"

#include "analytics/api/FireBaseEvents.h"
#include "engine/base/log.h"
#include "engine/canvas/back_key.h"
#include "engine/input/pointer.h"
#include "presentation/input/InputService.h"
#include "tutorial/api/FTUEMessages.h"

GameStateService::GameStateService() {
    on([this](const StartedFTUEEvent& started) { _runningFTUE = started.FTUESectionId; });
    on([this](const CompletedFTUEEvent& completed) {
        // If the IDs differ, the next section has already started.
        if (_runningFTUE == completed.FTUESectionId) _runningFTUE.reset();
    });
    on([this](const InterruptedFTUEEvent&) { _runningFTUE.reset(); });
    on(&GameStateService::OnUpdateState);
}

// Returns whether this state needs the full frame rate even without input, because of its animations.
static bool IsShow(GameStateTypes state) {
    switch (state) {
        case GameStateTypes::SplashScreen:
        case GameStateTypes::ChestOpening:
        case GameStateTypes::EndOfRoundCutscene:
        case GameStateTypes::MiniGame_JubbleDrop:
        case GameStateTypes::MiniGame_RevUvoduzu:
        case GameStateTypes::WheelSpinning:
        case GameStateTypes::TimeSkipLerp: return true;
        default: return false;
    }
}

void GameStateService::OnUpdateState(const UpdateGameStateEvent& message) {
    const GameStateTypes previous = CurrentGameState();
    if (!message.ReturnToLastState) {
        if (message.GameState == GameStateTypes::MainGameplay) _gameStatesStack.clear();
        _gameStatesStack.push_back({message.GameState, _gameStatesStack.empty() ? 0 : message.HoldNumber});
    } else if (message.HoldNumber && message.HoldNumber != _gameStatesStack.back().HoldNumber) {
        // The state to leave is not the current one: another state has interrupted it, or it has already ended.
        std::erase_if(_gameStatesStack, [&](const Entered& each) { return each.HoldNumber == message.HoldNumber; });
        return;
    } else if (_gameStatesStack.size() == 1) {
        return logWarning("Game Stack for Gate States is empty but trying to pop");
    } else {
        _gameStatesStack.pop_back();
    }
    _lastGameState = previous;
    const GameStateTypes current = CurrentGameState();
    const bool inLevel = current == GameStateTypes::MainGameplay;
    FireBaseEvents::LogBreadCrumb(format("GameState: {}", enumName(current)));

    if (inLevel) {
        _touchBlock = {};
    } else if (previous == GameStateTypes::MainGameplay) {
        _touchBlock = InputService::GetInputBlockerHolder();
    }
    _noRest.reset();
    if (IsShow(current)) _noRest.emplace();
    Rest::endByNews();
    publish(GameStateUpdatedEvent{.NewGameState = current, .PreviousGameState = previous});
}

bool GameStateService::IsOnMainHudAndNotInteracting(bool checkFTUEIsActive) const {
    const bool isMoving = Pointer::current().held() || InputService::IsRolling();
    return _interactionCounter == 0 && CurrentGameState() == GameStateTypes::MainGameplay && InputService::CanTap() &&
           !isMoving && !BackKeyCatcher::anyRuns() && !(checkFTUEIsActive && _runningFTUE);
}

GameStateInteractionHolder GameStateService::GetInteractionStateHolder() { return GameStateInteractionHolder(*this); }
