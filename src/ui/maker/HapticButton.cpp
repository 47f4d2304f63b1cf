#include "engine/base/log.h"
#include "engine/canvas/button.h"
#include "engine/scene/prefab.h"
#include "presentation/haptics/HapticsService.h"

// Makes the device vibrate briefly when a button is pressed.
class HapticButton : public Component {
protected:
    void Awake() override {
        if (!button) button = object().get<Button>();
        if (!button) return logError("Haptic button '{}' cannot find button component!", object().path());
        on(button->onClick, [] { HapticsService::PlayHaptic(ImpactFeedbackStyle::Light); });
    }
    Ref<Button> button;  // if none is given, the button beside it
};
CONTENT(HapticButton, button)
