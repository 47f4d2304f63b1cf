#pragma once
#include "engine/base/callback.h"
#include "localisation/LocStruct.h"

class UIPanel;

// One request to show a popup.
struct PopupSettings {
    Callback<const std::string& /*result*/> OnClosed;
    bool ClearQueue = false;  // shows the popup at once, even if it "waitsForOthers"
    Callback<UIPanel&> OnShown;
    std::optional<LocStruct> TitleLocData, BodyTextLocData;  // for a UIPanel_TextPopup
};
