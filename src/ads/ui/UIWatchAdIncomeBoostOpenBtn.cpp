#include "ads/api/AdMessages.h"
#include "ads/api/IAdsService.h"
#include "ads/boosts/IncomeBoostSettings.h"
#include "ads/boosts/IncomeBoostsService.h"
#include "ads/ui/TimeLeftCaption.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "engine/scene/prefab.h"
#include "hud/api/IHudWidget.h"
#include "level/api/LevelMessages.h"
#include "ui/widgets/buttons/SideButton.h"
#include "ui/widgets/buttons/UIPanelOpenButton.h"

namespace {
// The side button of the income boost. It shows the multiplier that a video gives or, while a boost is active, the
// remaining time. It is hidden if the player has removed ads, or if no boost is active and the event ends too soon for
// a video.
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
    InjectFromLevel<IncomeBoostsService> _boosts;
    TimeLeftCaption _timeLeft;
    Task<> _effect;
};
}  // namespace

CONTENT(UIWatchAdIncomeBoostOpenBtn, BASE(UIPanelOpenButton), _button, _activeHierarchy, incomeBoostEffect,
        _effectSeconds)

UIWatchAdIncomeBoostOpenBtn::UIWatchAdIncomeBoostOpenBtn() {
    on([this](const LevelLoadedEvent&) { Refresh(); });
    on([this](const AdsRemovedUpdatedEvent&) { Refresh(); });
    on([this](const BoosterShowLongEffectsEvent&) { _effect = ShowEffect(); });
}

Task<> UIWatchAdIncomeBoostOpenBtn::ShowEffect() {
    incomeBoostEffect->setActive(true);
    co_await seconds(_effectSeconds);
    incomeBoostEffect->setActive(false);
}

void UIWatchAdIncomeBoostOpenBtn::Refresh(bool forceShow) {
    if (!_boosts) return;
    _button->SetLocked(!forceShow && !IsSystemUnlocked(), _unlocks->GetUnlockLevel(_requiredUnlockType));
    _button->SetIcon(_boosts->Settings().IconAddress);
    ShowState(_boosts->IsBoostActive());
    object().setActive(HasSomethingToShow());
}

bool UIWatchAdIncomeBoostOpenBtn::HasSomethingToShow() const {
    return !_adsService->CheckHasRemovedAds() && (_boosts->IsBoostActive() || _boosts->CanWatchAd());
}

void UIWatchAdIncomeBoostOpenBtn::UpdateTimer() {
    if (_boosts && object().active() && !HasSomethingToShow()) Refresh();
}

void UIWatchAdIncomeBoostOpenBtn::ShowState(bool isActive) {
    _activeHierarchy->setActive(isActive);
    _timeLeft.Forget();
    if (!isActive) _button->SetCaption(format("x{:g}", _boosts->Settings().IncomeMultiplier));
}

void UIWatchAdIncomeBoostOpenBtn::Update() {
    if (!_boosts) return;
    const bool isActive = _boosts->IsBoostActive();
    if (isActive != _activeHierarchy->active()) ShowState(isActive);
    if (isActive) _timeLeft.Show(*_button, _boosts->GetWaitSeconds());
}
