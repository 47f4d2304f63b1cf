#include "ui/popups/PopupWithQuitButton.h"

#include "engine/platform/events.h"

CONTENT(PopupWithQuitButton, BASE(UIPanel_Popup), ACTION(UI_QuitGame))
CONTENT(ExitGamePopup, BASE(PopupWithQuitButton))

void PopupWithQuitButton::UI_QuitGame() { publish(QuitProgram()); }
