#pragma once
#include "engine/base/ref.h"

class UIPanel;

struct UIPopupPanelClosedEvent {
    Ref<UIPanel> PopupPanel;
};
struct UIAudioTapEvent {};  // the player has tapped something that has no tap sound of its own
