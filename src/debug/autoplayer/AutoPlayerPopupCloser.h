#pragma once
#include <vector>

#include "engine/base/scope.h"

class AndroidBackButtonService;
class Button;
class GameStateService;
class TollmarkUIPanelService;
class UIPanel;

// Closes popups that cover the level or mini-game, including those opened by the bot's own actions. Avoids buttons that
// cost money or gems, or that play an ad.
class AutoPlayerPopupCloser : public LivingObject {
public:
    bool ClearWay();  // presses at most one button or the back key; returns true if nothing is in the way

private:
    std::vector<Button*> Buttons() const;
    void Press();

    Inject<AndroidBackButtonService> _backKey;
    Inject<GameStateService> _gameState;
    Inject<TollmarkUIPanelService> _panels;
    Ref<UIPanel> _front;
    const Button* _best = nullptr;  // the first button at the previous press; may be dangling, so only compare it
    int _attempts = 0;
    double _nextPress = 0;
};
