#pragma once
#include "debug/autoplayer/AutoPlayerPopupCloser.h"
#include "debug/autoplayer/MiniGameStrategy.h"

class AutoPlayerInputSystem;
class AutoPlayerService;

// Lets the bot play a mini-game with its own finger, and then go on to the next level.
class AutoPlayerInMiniGame : public LivingObject, public Tickable {
public:
    void Tick() override;

private:
    Inject<AutoPlayerInputSystem> _finger;
    Inject<AutoPlayerService> _autoPlayer;
    Inject<AutoPlayerPopupCloser> _popupCloser;
    Inject<Scope> _scope;
    std::optional<MiniGameStrategy> _strategy;
    bool _isHolding = false;
};
