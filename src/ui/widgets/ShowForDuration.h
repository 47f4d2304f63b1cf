#pragma once
#include "engine/scene/prefab.h"

// Runs the prefab's actions when a timer starts and when it ends. The component is enabled while the timer is running.
class ShowForDuration : public Component {
public:
    void Show(float seconds);  // If the timer is already running, this only restarts it.

protected:
    void Awake() override { setEnabled(duration > 0); }
    void Update() override;

    float duration = 0;  // seconds left
    std::vector<Action> OnStartDuration, OnEndDuration;
};
