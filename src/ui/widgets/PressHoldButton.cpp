#include "ui/widgets/PressHoldButton.h"

#include <cmath>

#include "engine/data/content.h"

CONTENT(PressHoldButton, BASE(Button), IntervalCurve)

PressHoldButton::PressHoldButton() {
    for (const auto& [clicks, interval] :
         {std::pair(0, 1.f), {1, 0.75f}, {2, 0.5f}, {3, 0.25f}, {4, 0.1f}, {25, 0.01f}})
        IntervalCurve.keys.push_back({float(clicks), interval, Easing::Linear});
}

void PressHoldButton::OnPointerDown(const Touch& touch) {
    Button::OnPointerDown(touch);
    _timer = 0;
    _clickProgression = 0;
}

void PressHoldButton::OnPointerClick(const Touch& touch) {
    if (_clickProgression == 0) Button::OnPointerClick(touch);
}

void PressHoldButton::Update() {
    if (!pressed()) return;
    _timer += float(Game::current().frameTime());
    for (int raised = 0; raised < MAX_RAISE_PER_FRAME; ++raised) {
        const float interval = IntervalCurve.at(float(_clickProgression));
        if (_timer < interval || interval <= 0) return;
        ++_clickProgression;
        _timer = std::fmod(_timer, interval);
        const Ref<PressHoldButton> alive = this;
        click();
        if (!alive || !pressed()) return;
    }
}
