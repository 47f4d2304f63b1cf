#pragma once
#include <vector>

#include "engine/base/scope.h"

class AndroidBackButtonService;
class Button;
class GameStateService;
class TollmarkUIPanelService;
class UIPanel;

// Brings the bot back from what lies over the level or a mini-game: what has come unasked, and the questions that its
// own deeds have raised. It buys nothing, and watches no film.
class AutoPlayerWayOut : public Living {
public:
    bool ClearWay();  // by one step, if need be; true when nothing is in the way

private:
    std::vector<Button*> Buttons() const;
    void Press();

    Inject<AndroidBackButtonService> _backKey;
    Inject<GameStateService> _gameState;
    Inject<TollmarkUIPanelService> _panels;
    Ref<UIPanel> _front;
    const Button* _best = nullptr;  // only compared
    int _attempts = 0;
    double _nextPress = 0;
};
