#pragma once
#include "engine/scene/scene.h"

// Keeps an element as wide as the window, for what stands at the window's own edges. Whatever may reach beyond them
// only says "isWide".
class SpansWindow : public Component {
protected:
    void Awake() override;
    void OnEnable() override { Fit(); }

private:
    void Fit();
};
