#include "level/ui/views/WsWorkerUI.h"

#include "engine/canvas/image.h"
#include "engine/canvas/label.h"
#include "engine/scene/prefab.h"
#include "ui/tweening/TweenAnimator.h"

CONTENT(WsWorkerUI, levelNumText, levelUpText, nextLevelUpText, nextLevelUpTransform, levelUpTweenAnimator,
        backGroundImage, nextLevelUpHeight, normalColorBackground, specialColorBackground)

// Resets the badge, because the pool will reuse it.
void WsWorkerUI::OnDisable() {
    if (levelUpTweenAnimator) levelUpTweenAnimator->object().setActive(false);
    _raising.stop();
    if (nextLevelUpTransform) RaiseBubble(0);
}

void WsWorkerUI::SetBackgroundUI(bool isSpecial) {
    backGroundImage->setColor(isSpecial ? specialColorBackground : normalColorBackground);
}

void WsWorkerUI::RefreshLevel(int levelIndex) {
    _currentLevel = levelIndex;
    levelNumText->setText(std::to_string(levelIndex + 1));
}

// Hides the preview bubble and plays the level-up animation.
void WsWorkerUI::ShowLevelUp() {
    _raising.stop();
    RaiseBubble(0);
    levelUpText->setText(std::to_string(_currentLevel + 1));
    levelUpTweenAnimator->object().setActive(true);
    levelUpTweenAnimator->Play();
}

void WsWorkerUI::ShowNextLevelUp(bool show) {
    if (show) nextLevelUpText->setText(std::to_string(_currentLevel + 2));
    _raising.stop();
    _raising = tween(*this, {0.2}, _raised, show ? 1.f : 0.f, [this](float share) { RaiseBubble(share); });
}

void WsWorkerUI::RaiseBubble(float share) {
    _raised = share;
    nextLevelUpTransform->object().setActive(share > 0);
    nextLevelUpTransform->setAnchoredPosition({0, nextLevelUpHeight * share});
    nextLevelUpTransform->object().setLocalScale({share, share, share});
}
