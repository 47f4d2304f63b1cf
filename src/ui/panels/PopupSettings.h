#pragma once
#include <optional>
#include <string>

#include "engine/callback.h"

class UIPanel;

// One request to show a popup.
struct PopupSettings {
    Callback<const std::string& /*result*/> OnClosed;
    bool ClearQueue = false;  // at once, in place of all that wait; else it waits for the popup that is shown
    Callback<UIPanel&> OnShown;
    std::optional<std::string> Title, BodyText;  // for a UIPanel_PopupEnglishOnly
};
