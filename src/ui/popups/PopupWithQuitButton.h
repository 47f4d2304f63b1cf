#pragma once
#include "ui/panels/UIPanel.h"

class PopupWithQuitButton : public UIPanel_Popup {
public:
    void UI_QuitGame();
};

// Asks the player to confirm quitting the game.
class ExitGamePopup : public PopupWithQuitButton {};
