#include "engine/animation/tween.h"
#include "engine/scene/template.h"
#include "level/api/GateMessages.h"

// On the look of something in the workers' base, which moves into the place of each gate that opens: it waits until
// the gate has swung open and gone, and then pops up.
class BaseArrival : public Component {
protected:
    void Awake() override {
        _size = object().localScale();
        on(&BaseArrival::OnGateOpened);
    }

    Timing _timing;

private:
    void OnGateOpened(const GateOpenedEvent& gate) {
        if (!gate.PlayTransition || gate.IsFinalGate || !running()) return;
        constexpr float unseen = 0.001f;
        const auto resize = [this](float share) { object().setLocalScale(_size * share); };
        resize(unseen);
        _growth.stop();
        _growth = tween(*this, _timing, unseen, 1.f, resize);
    }

    Vec3 _size;
    Motion _growth;
};
CONTENT(BaseArrival, _timing)
