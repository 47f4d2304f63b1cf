#pragma once
#include "engine/base/callback.h"
#include "localisation/LocStruct.h"

class UIPanel;

// One request to show a popup.
struct PopupSettings {
    Callback<const std::string& /*result*/> OnClosed;
    bool ClearQueue = false;  // at once, in place of all that wait; else it waits for the popup that is shown
    Callback<UIPanel&> OnShown;
    std::optional<LocStruct> TitleLocData, BodyTextLocData;  // for a UIPanel_TextPopup
};
