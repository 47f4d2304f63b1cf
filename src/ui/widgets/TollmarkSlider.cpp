#include "engine/canvas/slider.h"
#include "engine/data/content.h"
#include "presentation/haptics/HapticsService.h"

// A slider with haptic feedback when it is pressed and released.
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
