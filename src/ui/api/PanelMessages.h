#pragma once
#include "engine/base/ref.h"

class UIPanel;

struct UIPopupPanelClosedEvent {
    Ref<UIPanel> PopupPanel;
};
struct UIAudioTapEvent {};  // something without a button's own sound was tapped
