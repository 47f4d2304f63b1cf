#pragma once
#include "engine/scene/scene.h"

// Scales an element down while its parent is too low for it: a screen that is laid out for 9:16, in a window of 3:4.
class ShrinkToFit : public Component {
protected:
    void Awake() override;
    void OnEnable() override { Fit(); }

    float _margin = 0;  // that stays free above it and below it
    float _share = 1;   // of the parent's height, where it may not have all

private:
    void Fit();
};
