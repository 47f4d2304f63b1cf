#include "engine/base/log.h"
#include "engine/canvas/button.h"
#include "engine/scene/prefab.h"
#include "presentation/haptics/HapticsService.h"

// Plays a short vibration when a button is clicked.
class HapticButton : public Component {
protected:
    void Awake() override {
        if (!button) button = object().get<Button>();
        if (!button) return logError("Haptic button '{}' cannot find button component!", object().path());
        on(button->onClick, [] { HapticsService::PlayHaptic(ImpactFeedbackStyle::Light); });
    }
    Ref<Button> button;  // defaults to the button on the same object
};
CONTENT(HapticButton, button)
