#include "core/text/DurationText.h"
#include "core/time/GameStateMessages.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "core/unlocks/SystemsUpdatedEvent.h"
#include "engine/particles/particle_system.h"
#include "engine/scene/prefab.h"
#include "engine/world/world_view.h"
#include "events/api/CoopRaceMessages.h"
#include "events/cooprace/CoOpetitionRaceService.h"
#include "events/ui/cooprace/CoopRaceWidgets.h"
#include "hud/FlyOutController.h"
#include "hud/api/IHudWidget.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/camera/CameraController.h"
#include "presentation/input/GameStateService.h"
#include "presentation/input/InputService.h"
#include "rewards/granting/Reward.h"
#include "ui/tweening/TweenAnimator.h"
#include "ui/widgets/NotificationIcon.h"
#include "ui/widgets/buttons/SideButton.h"
#include "ui/widgets/tiles/RewardTile.h"

namespace {
// The side button of the level's race. Points fly to the button, and an occasional tooltip shows how many points the
// group still needs for its next reward.
class CoopRaceHudButton : public Component, public IHudWidget {
public:
    CoopRaceHudButton();
    void OnLevelLoaded() override { SetVisuals(); }
    void UpdateTimer() override;
    void UI_ShowPopup() {
        if (InputService::CanTap()) publish(UIShowCoopRacePopupEvent());
    }

protected:
    Ref<SideButton> button;
    Ref<SceneObject> icon;
    Ref<ParticleSystem> particleImage;
    std::string obstacleFlyoutSprite;
    Ref<TweenAnimator> toolTipAnimator;
    Ref<UILocLabelTextMesh> toolTipText;
    Ref<RewardTile> toolTipReward;

private:
    bool IsRunning() const { return _raceService && _raceService->EventRunning(); }
    void SetVisuals();
    void StartFlyout(int sprites, Vec3 place, const std::string& message);
    void OnGameStateUpdated(const GameStateUpdatedEvent& change);
    void TriggerToolTip();

    Inject<GameStateService> _gameStateService;
    Inject<CameraController> _cameraController;
    Inject<FlyOutController> _flyOutController;
    InjectFromLevel<CoOpetitionRaceService> _raceService;
    InjectFromLevel<SystemUnlockingService> _unlocks;
    bool _triggerToolTip = false;
};
}  // namespace

CONTENT(CoopRaceHudButton, button, icon, particleImage, obstacleFlyoutSprite, toolTipAnimator, toolTipText,
        toolTipReward, ACTION(UI_ShowPopup))

CoopRaceHudButton::CoopRaceHudButton() {
    on([this](const CoopRaceSimulationUpdatedEvent&) { SetVisuals(); });
    on([this](const SystemsUpdatedEvent&) { SetVisuals(); });
    on([this](const CoopRaceObstacleDestroyedEvent& won) { StartFlyout(won.amount, won.Position, won.Message); });
    on([this](const CoopRaceStructureDestroyedEvent& won) { StartFlyout(won.amount, won.Position, won.Message); });
    on([this](const CoopRaceSimulatedTimerUpdatedEvent&) { _triggerToolTip = true; });
    on(&CoopRaceHudButton::OnGameStateUpdated);
}

void CoopRaceHudButton::SetVisuals() {
    if (!_raceService) return;
    if (!IsRunning()) toolTipAnimator->object().setActive(false);
    object().setActive((IsRunning() || _raceService->RewardsClaimable()) &&
                       _unlocks->CheckIsUnlocked(SystemUnlockingTypes::CoOpRace));
    UpdateTimer();
}

void CoopRaceHudButton::UpdateTimer() {
    if (!object().active() || !_raceService) return;
    if (_raceService->RewardsClaimable()) {
        button->SetCaption(LocStruct(LocID("Claim_9fsbbmi")));
        button->Badge().ShowNotificationBadgeAsCTA();
    } else {
        button->SetCaption(CountdownText(_raceService->GetSecondsRemaining()));
        button->Badge().Hide();
    }
}

void CoopRaceHudButton::StartFlyout(int sprites, Vec3 place, const std::string& message) {
    if (!IsRunning() || !object().activeInHierarchy() ||
        _gameStateService->CurrentGameState() != GameStateTypes::MainGameplay || !_flyOutController->IsLevelSeen())
        return;
    const Vec2 start = _cameraController->WorldCamera->toScreen(place);
    run(_flyOutController->StartFlyoutAsync({
        .Type = FlyoutTypes::CoopRace,
        .AmountText = message,
        .Sprite = obstacleFlyoutSprite,
        .IconCount = sprites,
        .Start = {start.x, start.y, 0},
        .End = icon->position(),
        .OnIconArrived = callback([this] {
            punchScale(*this, *icon);
            particleImage->play();
            publish(CoopRaceObstacleFlyoutCollectedEvent());
        }),
    }));
}

void CoopRaceHudButton::OnGameStateUpdated(const GameStateUpdatedEvent& change) {
    using enum GameStateTypes;
    const GameStateTypes from = change.PreviousGameState;
    if (!_triggerToolTip || change.NewGameState != MainGameplay || from == CoopRace || from == ChainOffer ||
        from == TieredOffer || from == SplashScreen)
        return;
    _triggerToolTip = false;
    TriggerToolTip();
}

void CoopRaceHudButton::TriggerToolTip() {
    const CoOpetitionRaceGroupReward* next =
        IsRunning() && object().active() ? _raceService->NextGroupReward() : nullptr;
    toolTipAnimator->object().setActive(next);
    if (!next) return;
    toolTipText->Set(
        {LocID("Race_PointsMissing_ucfaryj"), {std::to_string(next->PointsRequired - _raceService->GroupPoints())}});
    toolTipReward->Show(LookOfGroupReward(*next->Reward->RewardHolder.RewardData));
    toolTipAnimator->Reset();
    toolTipAnimator->Play();
}
