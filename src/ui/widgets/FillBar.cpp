#include "ui/widgets/FillBar.h"

#include "engine/scene/prefab.h"

CONTENT(FillBar, "amount", _amount, "fill", _fill, "end", _end, "filling", _filling)

void FillBar::SetAmount(float amount) {
    _motion.stop();
    Show(_amount = clamp(amount, 0.f, 1.f));
}

void FillBar::FillTo(float amount, const Timing& timing) {
    _motion.stop();
    _amount = clamp(amount, 0.f, 1.f);
    _motion = tween(*this, timing, _shown, _amount, [this](float shown) { Show(shown); });
}

void FillBar::Show(float amount) {
    _shown = amount;
    if (_end) _end->setAnchors({amount, _end->anchorMin().y}, {amount, _end->anchorMax().y});
    if (!_fill) return;
    _fill->setAnchors(_fill->anchorMin(), {amount, _fill->anchorMax().y});
    _fill->object().setActive(amount > 0);
}
