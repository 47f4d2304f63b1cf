#pragma once
#include "core/time/GameStateMessages.h"
#include "engine/base/scope.h"
#include "engine/platform/frame_pace.h"
#include "presentation/api/InputBlocks.h"

class GameStateInteractionHolder;
enum class FTUESectionId;

// Knows whether the player is in the level or in a screen or popup over it, and which one that one interrupted. While
// it is not the level, the level takes no touches.
class GameStateService : public Living {
public:
    GameStateService();

    GameStateTypes CurrentGameState() const { return _gameStatesStack.back().State; }
    GameStateTypes PreviousGameState() const { return _lastGameState; }

    // Whether the player is in the level, and busy with nothing. Doorkeeper decides what may come unasked then.
    bool IsOnMainHudAndNotInteracting(bool checkFTUEIsActive) const;
    // Keeps everything unasked away while the holder exists: _hold = _gameStateService->GetInteractionStateHolder();
    GameStateInteractionHolder GetInteractionStateHolder();

private:
    friend class GameStateInteractionHolder;
    void OnUpdateState(const UpdateGameStateEvent& message);

    static constexpr auto None = GameStateTypes(-1);  // before the first one
    struct Entered {
        GameStateTypes State;
        int HoldNumber = 0;
    };
    std::vector<Entered> _gameStatesStack{{None}};  // the current one last
    GameStateTypes _lastGameState = None;
    std::optional<FTUESectionId> _runningFTUE;  // a section of the tutorial
    int _interactionCounter = 0;
    InputBlockerHolder _touchBlock;  // while something lies over the level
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
