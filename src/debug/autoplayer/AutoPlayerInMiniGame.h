#pragma once
#include "debug/autoplayer/AutoPlayerPopupCloser.h"
#include "debug/autoplayer/MiniGameStrategy.h"

class AutoPlayerInputSystem;
class AutoPlayerService;

// Plays a mini-game with the bot's simulated finger, and then continues to the next level.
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
