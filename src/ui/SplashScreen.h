#pragma once
#include "engine/canvas/slider.h"

// Covers everything while the game starts or changes between levels and mini-games, and shows how far the start is: a
// worker runs along the bar.
class SplashScreen : public Component {
public:
    static inline PerGame<int> CurrentLoadingStep = 0;  // of LastLoadingStep
    static constexpr int LastLoadingStep = 12;
    static float LoadingProgress();  // from 0 to 1

protected:
    void OnEnable() override;
    void Update() override;

    Ref<Slider> _loadingBar;
};
