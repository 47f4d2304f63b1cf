#pragma once
#include "engine/scene/template.h"

// Does what its template wires up when a time begins, and when that is over. It is enabled while the time runs.
class ShowForDuration : public Component {
public:
    void Show(float seconds);  // while it runs, only the time begins anew

protected:
    void Awake() override { setEnabled(duration > 0); }
    void Update() override;

    float duration = 0;  // that is left
    std::vector<Action> OnStartDuration, OnEndDuration;
};
