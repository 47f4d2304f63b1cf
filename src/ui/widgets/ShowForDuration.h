#pragma once
#include "engine/scene/prefab.h"

// Runs the prefab's actions when a time begins, and when it is over. The component is enabled while the time runs.
class ShowForDuration : public Component {
public:
    void Show(float seconds);  // While the time runs, this only begins the time anew.

protected:
    void Awake() override { setEnabled(duration > 0); }
    void Update() override;

    float duration = 0;  // seconds that are left
    std::vector<Action> OnStartDuration, OnEndDuration;
};
