#pragma once
#include <optional>
#include <string>

#include "engine/base/callback.h"
#include "localisation/LocStruct.h"

class UIPanel;

// A request to show a popup.
struct PopupSettings {
    Callback<const std::string& /*result*/> OnClosed;
    bool ClearQueue = false;  // shows the popup immediately, even if it "waitsForOthers", and clears the queue
    Callback<UIPanel&> OnShown;
    std::optional<LocStruct> TitleLocData, BodyTextLocData;  // for a UIPanel_TextPopup
};
