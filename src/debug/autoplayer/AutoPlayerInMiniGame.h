#pragma once
#include "debug/autoplayer/AutoPlayerWayOut.h"
#include "debug/autoplayer/MiniGamePilot.h"

class AutoPlayerInputSystem;
class AutoPlayerService;

// Lets the bot play a mini-game with its own finger, and then go on to the next level.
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
