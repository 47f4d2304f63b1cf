#pragma once
#include "debug/autoplayer/AutoPlayerWayOut.h"
#include "debug/autoplayer/MiniGamePilot.h"

class AutoPlayerInputSystem;
class AutoPlayerService;

// The bot's part in a mini-game: it plays with its own finger, and then goes on to the next level.
class AutoPlayerInMiniGame : public Living, public Tickable {
public:
    void Tick() override;

private:
    Inject<AutoPlayerInputSystem> _finger;
    Inject<AutoPlayerService> _autoPlayer;
    Inject<AutoPlayerWayOut> _wayOut;
    Inject<Scope> _scope;
    std::optional<MiniGamePilot> _pilot;
    bool _isHolding = false;
};
