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

// The amount of currency that lies on the ground.
class WS_LevelCurrencyUI : public ToggleableView<ILevelCurrencyView> {
public:
    void SetAmount(double amount) override;

protected:
    void Awake() override;
    Ref<Label> amountTxt;

private:
    double _amount = 0;
};

// Over the launcher: the time to its next worker, and the level of that one.
class WS_SpawnerUI : public ToggleableView<ISpawnerView> {
public:
    void SetFill(float fill, float secondsLeft) override;
    void SetLevel(int level) override;
    void SetUnlockLevel(int level) override;
    void UI_Explain();  // what it brings, or when it opens; while it is full, how to make room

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

// Over the bone of the race: for how long the pet stays. A tap explains the race.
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

// Over a derizurodoru: the time until it wilts, that it has, or that it can be claimed.
class WS_DerizurodoruObstacleUI : public FloatingView<IDerizurodoruObstacleView> {
public:
    void SetIsVisible(bool) override {}  // it is seen for as long as its thing is there
    void SetUIVisuals(const Callback<>& onTriggerButton) override { _onTriggerButton = onTriggerButton; }
    void RefreshTimeLeft(bool claimable, int64_t timeTillDestroy, int64_t duration) override;
    void FirstTimeSpawnSequence() override { _spawning = Appear(); }
    void UI_ButtonTriggered();

protected:
    Ref<Image> progressImageFill;
    Ref<Label> timeLeftText, wiltedText, claimText;
    ColorCurve progressionTintGradiant;  // both over the share of the time that is left
    std::optional<Curve> progressCurve;  // without one, the fill is that share

private:
    Task<> Appear();
    Callback<> _onTriggerButton;
    Task<> _spawning;
};
