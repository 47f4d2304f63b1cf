#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/math/curve.h"
#include "level/api/LevelViews.h"
#include "level/ui/views/FloatingView.h"

class ITimeService;
class Image;
class Label;
class LockNote;
class UILocLabelTextMesh;

// Floats above currency on the ground, and shows its amount.
class WS_LevelCurrencyUI : public ToggleableView<ILevelCurrencyView> {
public:
    void SetAmount(double amount) override;

protected:
    void Awake() override;
    Ref<Label> amountTxt;

private:
    double _amount = 0;
};

// Floats above the launcher, which brings new workers. Shows the time until the next worker, and that worker's level.
class WS_SpawnerUI : public ToggleableView<ISpawnerView> {
public:
    void SetFill(float fill, float secondsLeft) override;
    void SetLevel(int level) override;
    void SetUnlockLevel(int level) override;
    // Shows a note about the launcher: when it unlocks, how to make room for its worker, or what it does.
    void UI_Explain();

protected:
    Ref<Label> nextLevelTxt;
    Ref<UILocLabelTextMesh> timerTxt;
    Ref<Image> timerFillImg;
    std::vector<Ref<SceneObject>> timer;
    Ref<LockNote> lockNote;

private:
    int _unlockLevel = 0;
    static constexpr int Full = -1;  // value of _shownSeconds when the next worker is ready and needs a free cell
    std::optional<int> _shownSeconds;
};

// Floats above the bone that the pet's rival guards. Shows how long the pet stays. A tap opens a popup about the rival.
class WS_JubbleBoneUI : public FloatingView<IJubbleBoneView> {
public:
    void Set(IJubbleBoneRaceService& raceService) override;
    void Return() override;
    void UI_BoneClicked();

protected:
    void Awake() override;
    Ref<Label> timeLeftText;

private:
    void Refresh();
    Inject<ITimeService> _timeService;
    Ref<IJubbleBoneRaceService> _boneRaceService;
};

// Floats above a derizurodoru (blossom). Shows the time until it wilts, or a text if it has wilted or can be claimed.
class WS_DerizurodoruObstacleUI : public FloatingView<IDerizurodoruObstacleView> {
public:
    void SetIsVisible(bool) override {}  // the view stays visible as long as its blossom exists
    void SetUIVisuals(const Callback<>& onTriggerButton) override { _onTriggerButton = onTriggerButton; }
    void RefreshTimeLeft(bool claimable, int64_t timeTillDestroy, int64_t duration) override;
    void FirstTimeSpawnSequence() override { _spawning = Appear(); }
    void UI_ButtonTriggered();

protected:
    Ref<Image> progressImageFill;
    Ref<Label> timeLeftText, wiltedText, claimText;
    ColorCurve progressionTintGradiant;  // maps the fraction of time left to the fill colour
    std::optional<Curve> progressCurve;  // maps the fraction of time left to the fill amount; linear if not set

private:
    Task<> Appear();
    Callback<> _onTriggerButton;
    Task<> _spawning;
};
