#include "ui/popups/QuittingPopup.h"

#include "engine/platform/events.h"

CONTENT(QuittingPopup, BASE(UIPanel_Popup), ACTION(UI_QuitGame))
CONTENT(ExitGamePopup, BASE(QuittingPopup))

void QuittingPopup::UI_QuitGame() { publish(QuitProgram()); }
