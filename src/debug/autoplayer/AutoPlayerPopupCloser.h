#pragma once
#include <vector>

#include "engine/base/scope.h"

class AndroidBackButtonService;
class Button;
class GameStateService;
class TollmarkUIPanelService;
class UIPanel;

// Brings the bot back to the level or mini-game when something lies over it: popups that came unasked, or questions
// that the bot's own deeds have raised. It buys nothing, and watches no film.
class AutoPlayerPopupCloser : public LivingObject {
public:
    bool ClearWay();  // presses at most one button or the back key; true when nothing is in the way

private:
    std::vector<Button*> Buttons() const;
    void Press();

    Inject<AndroidBackButtonService> _backKey;
    Inject<GameStateService> _gameState;
    Inject<TollmarkUIPanelService> _panels;
    Ref<UIPanel> _front;
    const Button* _best = nullptr;  // the first button at the last press; it may be gone, so it is only compared
    int _attempts = 0;
    double _nextPress = 0;
};
