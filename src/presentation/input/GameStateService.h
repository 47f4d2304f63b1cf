#pragma once
#include "core/time/GameStateMessages.h"
#include "engine/base/scope.h"
#include "engine/platform/frame_pace.h"
#include "presentation/api/InputBlocks.h"

class GameStateInteractionHolder;
enum class FTUESectionId;

// Keeps a stack of game states, such as the level and the screens that cover it. While another state covers the level,
// the level takes no touches. Some popups, such as the settings, have no state.
class GameStateService : public LivingObject {
public:
    GameStateService();

    GameStateTypes CurrentGameState() const { return _gameStatesStack.back().State; }
    GameStateTypes PreviousGameState() const { return _lastGameState; }

    // Returns whether the player is in the level and not busy. NewsScheduler waits for this before it opens most
    // unsolicited popups.
    bool IsOnMainHudAndNotInteracting(bool checkFTUEIsActive) const;
    // While the holder exists, the player counts as busy: _hold = _gameStateService->GetInteractionStateHolder();
    GameStateInteractionHolder GetInteractionStateHolder();

private:
    friend class GameStateInteractionHolder;
    void OnUpdateState(const UpdateGameStateEvent& message);

    static constexpr auto None = GameStateTypes(-1);  // before the first state
    struct Entered {
        GameStateTypes State;
        int HoldNumber = 0;
    };
    std::vector<Entered> _gameStatesStack{{None}};  // the current state comes last
    GameStateTypes _lastGameState = None;
    std::optional<FTUESectionId> _runningFTUE;  // the section of the tutorial that is running
    int _interactionCounter = 0;
    InputBlockerHolder _touchBlock;  // blocks touches while another state covers the level
    std::optional<Rest::Ban> _noRest;
};

class GameStateInteractionHolder {
public:
    GameStateInteractionHolder() = default;
    explicit GameStateInteractionHolder(GameStateService& service) : _service(&service) {
        ++service._interactionCounter;
    }
    GameStateInteractionHolder(GameStateInteractionHolder&& other) noexcept : _service(other._service) {
        other._service = nullptr;
    }
    GameStateInteractionHolder& operator=(GameStateInteractionHolder other) noexcept {
        std::swap(_service, other._service);
        return *this;
    }
    ~GameStateInteractionHolder() {
        if (GameStateService* service = _service.get()) --service->_interactionCounter;
    }

private:
    Ref<GameStateService> _service;
};
