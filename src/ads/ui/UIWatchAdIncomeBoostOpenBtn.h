#pragma once
#include "ads/ui/TimeLeftCaption.h"
#include "engine/base/task.h"
#include "ui/widgets/buttons/UIPanelOpenButton.h"

class IAdsService;
class IncomeBoostsService;

// The side button of the doubled income: what a video would bring, or how long it still lasts. A player without
// advertisements has it for good, and needs no button.
class UIWatchAdIncomeBoostOpenBtn : public UIPanelOpenButton {
public:
    UIWatchAdIncomeBoostOpenBtn();
    void Refresh(bool forceShow = false) override;

protected:
    void OnEnable() override { Refresh(); }
    void Update() override;

    Ref<SideButton> _button;
    Ref<SceneObject> _activeHierarchy, incomeBoostEffect;
    float _effectSeconds = 5;

private:
    void ShowState(bool isActive);
    Task<> ShowEffect();

    Inject<IAdsService> _adsService;
    FromLevel<IncomeBoostsService> _boosts;
    TimeLeftCaption _timeLeft;
    Task<> _effect;
};
