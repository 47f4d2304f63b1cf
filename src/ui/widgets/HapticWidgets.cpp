// Widgets that the player feels.
#include "engine/base/log.h"
#include "engine/canvas/button.h"
#include "engine/canvas/slider.h"
#include "engine/data/content.h"
#include "presentation/haptics/HapticsService.h"

class TollmarkSlider : public Slider {
public:
    void OnPointerDown(const Touch& touch) override {
        Slider::OnPointerDown(touch);
        HapticsService::PlayHaptic(ImpactFeedbackStyle::Medium);
    }
    void OnPointerUp(const Touch& touch) override {
        Slider::OnPointerUp(touch);
        HapticsService::PlayHaptic(ImpactFeedbackStyle::Medium);
    }
};
CONTENT(TollmarkSlider, BASE(Slider))

class HapticButton : public Component {
protected:
    void Awake() override {
        if (!button) button = object().get<Button>();
        if (!button) return logError("Haptic button '{}' cannot find button component!", object().path());
        on(button->onClick, [] { HapticsService::PlayHaptic(ImpactFeedbackStyle::Light); });
    }
    Ref<Button> button;  // without one, the button beside it
};
CONTENT(HapticButton, button)
