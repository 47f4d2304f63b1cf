#pragma once
#include "ads/ui/TimeLeftCaption.h"
#include "engine/base/task.h"
#include "hud/api/IHudWidget.h"
#include "ui/widgets/buttons/UIPanelOpenButton.h"

class IAdsService;
class IncomeBoostsService;

// The side button of the doubled income: what a video would bring, or how long it still lasts. A player without
// advertisements has it for good, and needs no button; nor does who could not use a video before the event ends.
class UIWatchAdIncomeBoostOpenBtn : public UIPanelOpenButton, public IHudWidget {
public:
    UIWatchAdIncomeBoostOpenBtn();
    void Refresh(bool forceShow = false) override;
    void UpdateTimer() override;

protected:
    void OnEnable() override { Refresh(); }
    void Update() override;

    Ref<SideButton> _button;
    Ref<SceneObject> _activeHierarchy, incomeBoostEffect;
    float _effectSeconds = 5;

private:
    bool HasSomethingToShow() const;
    void ShowState(bool isActive);
    Task<> ShowEffect();

    Inject<IAdsService> _adsService;
    FromLevel<IncomeBoostsService> _boosts;
    TimeLeftCaption _timeLeft;
    Task<> _effect;
};
