#pragma once
#include "ui/panels/UIPanel.h"

// A popup from which the player can end the game.
class PopupWithQuitButton : public UIPanel_Popup {
public:
    void UI_QuitGame();
};

// Asks whether the player really wants to go.
class ExitGamePopup : public PopupWithQuitButton {};
