#pragma once
#include "engine/animation/tween.h"
#include "level/markers/IMovableMarkerView.h"
#include "level/ui/views/FloatingView.h"

class Image;
class Label;
class TweenAnimator;

// Shows the level of a worker, the pet or a dare diri (bomb). Before a merge, a bubble previews the resulting level.
class WsWorkerUI : public FloatingView<IMovableMarkerView> {
public:
    void SetBackgroundUI(bool isSpecial) override;
    void RefreshLevel(int levelIndex) override;
    void ShowLevelUp() override;
    void ShowNextLevelUp(bool show) override;

protected:
    void Awake() override { OnDisable(); }
    void OnDisable() override;

    Ref<Label> levelNumText, levelUpText, nextLevelUpText;
    Ref<Rectangle> nextLevelUpTransform;
    Ref<TweenAnimator> levelUpTweenAnimator;
    Ref<Image> backGroundImage;
    float nextLevelUpHeight = 0;
    Color normalColorBackground, specialColorBackground;

private:
    void RaiseBubble(float share);

    int _currentLevel = 0;
    float _raised = 0;
    Motion _raising;
};
