#pragma once
#include "engine/scene.h"

class FillBar;
class Label;

// Shows how far the start of the game is, and what is being done.
class LoadingBar : public Component {
protected:
    void Update() override;

    Ref<FillBar> _loadingBar;
    Ref<Label> _loadingProgressInfoText;

private:
    int _shownStep = -1;
};
