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

// Shows the amount of currency that lies on the ground.
class WS_LevelCurrencyUI : public ToggleableView<ILevelCurrencyView> {
public:
    void SetAmount(double amount) override;

protected:
    void Awake() override;
    Ref<Label> amountTxt;

private:
    double _amount = 0;
};

// Floats over the launcher. Shows the time until the next worker, and that worker's level.
class WS_SpawnerUI : public ToggleableView<ISpawnerView> {
public:
    void SetFill(float fill, float secondsLeft) override;
    void SetLevel(int level) override;
    void SetUnlockLevel(int level) override;
    void UI_Explain();  // says what the launcher brings, or when it unlocks, or how to make room for its worker

protected:
    Ref<Label> nextLevelTxt;
    Ref<UILocLabelTextMesh> timerTxt;
    Ref<Image> timerFillImg;
    std::vector<Ref<SceneObject>> timer;
    Ref<LockNote> lockNote;

private:
    int _unlockLevel = 0;
    static constexpr int Full = -1;  // in place of seconds: the next worker is ready, and waits for a free cell
    std::optional<int> _shownSeconds;
};

// Floats over the bone that the pet's rival guards. Shows for how long the pet stays. A tap explains the bone race.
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

// Floats over a derizurodoru: the time until it wilts, or a text that says that it has wilted or can be claimed.
class WS_DerizurodoruObstacleUI : public FloatingView<IDerizurodoruObstacleView> {
public:
    void SetIsVisible(bool) override {}  // The view is shown as long as its blossom is there.
    void SetUIVisuals(const Callback<>& onTriggerButton) override { _onTriggerButton = onTriggerButton; }
    void RefreshTimeLeft(bool claimable, int64_t timeTillDestroy, int64_t duration) override;
    void FirstTimeSpawnSequence() override { _spawning = Appear(); }
    void UI_ButtonTriggered();

protected:
    Ref<Image> progressImageFill;
    Ref<Label> timeLeftText, wiltedText, claimText;
    ColorCurve progressionTintGradiant;  // the colour by the share of time that is left
    std::optional<Curve> progressCurve;  // the fill by that share; without a curve, the fill is the share itself

private:
    Task<> Appear();
    Callback<> _onTriggerButton;
    Task<> _spawning;
};
