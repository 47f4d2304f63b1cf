#include <optional>
#include <utility>

#include "core/application/InjectFromLevel.h"
#include "core/text/DurationText.h"
#include "core/time/GameStateMessages.h"
#include "engine/animation/tween.h"
#include "engine/canvas/group.h"
#include "engine/canvas/image.h"
#include "engine/canvas/label.h"
#include "engine/canvas/rectangle.h"
#include "engine/scene/prefab.h"
#include "events/api/BattlePassMessages.h"
#include "events/battlepass/GoldenDareDiriSpawner.h"
#include "hud/api/IHudWidget.h"
#include "localisation/LocStruct.h"
#include "presentation/input/GameStateService.h"
#include "presentation/worldui/MakesWay.h"
#include "ui/widgets/LockNote.h"

namespace {
// The button that spawns a golden bomb (dare diri). It is raised when a bomb is ready, and lowered during the cooldown.
// Outside normal gameplay, a ready button hides behind the tabs.
class BattlePassDareDiriHud : public Component, public IHudWidget {
public:
    void OnLevelLoaded() override;
    void UpdateTimer() override { UpdateVisibility(); }
    void UI_SpawnDareDiri();

protected:
    void Awake() override;

    Ref<Rectangle> container;
    Ref<CanvasGroup> activeContainer, inactiveContainer;
    Ref<Image> progressFill;
    Ref<Label> timerLabel;  // time left of a temporary bomb reward; see GoldenDareDiriSpawner
    Ref<SceneObject> timerContainer, stateHiddenContainer, boostedIcon, hiddenBoostedIcon, plate;
    Ref<LockNote> lockNote;  // explains why no bomb can be spawned
    float yShown = 0, yHidden = 0, yInactive = 0;
    Timing hideAnim{0.3, Ease::Linear}, alphaAnim{0.1, Ease::Linear};

private:
    enum class ShowStates { CoolingDown, Ready, Hidden };

    void UpdateVisibility();
    void Enter(ShowStates state);

    InjectFromLevel<GoldenDareDiriSpawner> _dareDiris;
    Inject<GameStateService> _gameStateService;
    std::optional<ShowStates> _showState;  // empty while the battle pass provides no bombs
    Motion _move, _fade;
};

void BattlePassDareDiriHud::Awake() {
    on([this](const BattlePassUpdatedEvent&) { UpdateVisibility(); });
    on([this](const BattlePassDareDiriReductionUpdatedEvent&) { UpdateVisibility(); });
    on([this](const UnlockPremiumBattlePassEvent&) { UpdateVisibility(); });
    on([this](const GameStateUpdatedEvent&) { UpdateVisibility(); });
}

void BattlePassDareDiriHud::OnLevelLoaded() {
    _showState.reset();
    UpdateVisibility();
}

void BattlePassDareDiriHud::UpdateVisibility() {
    const bool isActive = _dareDiris && _dareDiris->HasDareDiris();
    container->object().setActive(isActive);
    if (!isActive) return _showState.reset();

    const TimeSpan reduction = _dareDiris->DareDiriReductionRemaining();
    timerContainer->setActive(reduction.Ticks > 0);
    if (reduction.Ticks > 0) timerLabel->setText(CountdownText(reduction.TotalSeconds()));
    boostedIcon->setActive(_dareDiris->IsDareDiriBoosted());
    hiddenBoostedIcon->setActive(_dareDiris->IsDareDiriBoosted());

    const float progress = _dareDiris->DareDiriProgress();
    progressFill->setAmount(progress);
    if (progress < 1) return Enter(ShowStates::CoolingDown);
    if (_showState == ShowStates::CoolingDown) publish(DareDiriPrompt());
    Enter(_gameStateService->CurrentGameState() == GameStateTypes::MainGameplay ? ShowStates::Ready
                                                                                : ShowStates::Hidden);
}

void BattlePassDareDiriHud::Enter(ShowStates state) {
    if (std::exchange(_showState, state) == state) return;
    const bool isPending = state == ShowStates::CoolingDown;
    stateHiddenContainer->setActive(state != ShowStates::Hidden);
    const Vec2 from = container->anchoredPosition();
    const Vec2 to{from.x, isPending ? yInactive : state == ShowStates::Ready ? yShown : yHidden};
    _move.stop();
    _move = tween(*this, hideAnim, from, to, [this](Vec2 place) { container->setAnchoredPosition(place); });
    _move.then([] { (*CoversLevel::OnChanged)(); });
    _fade.stop();
    _fade = tween(*this, alphaAnim, activeContainer->alpha(), isPending ? 0.f : 1.f, [this](float alpha) {
        activeContainer->setAlpha(alpha);
        inactiveContainer->setAlpha(1 - alpha);
    });
}

void BattlePassDareDiriHud::UI_SpawnDareDiri() {
    if (_showState == ShowStates::Hidden || !_dareDiris) return;
    if (_showState == ShowStates::CoolingDown) {
        const std::string left = CountdownText(_dareDiris->DareDiriCooldownRemaining().TotalSeconds());
        return lockNote->Tell(*plate, {LocID("Pass_DareDiriReadyIn"), {left}});
    }
    _dareDiris->SpawnDareDiri();
    UpdateVisibility();
    // If the button is still ready, there was no free cell for the bomb.
    if (_showState == ShowStates::Ready) lockNote->Tell(*plate, LocID("Launcher_MakeRoom"));
}
}  // namespace

CONTENT(BattlePassDareDiriHud, container, activeContainer, inactiveContainer, progressFill, timerLabel, timerContainer,
        stateHiddenContainer, boostedIcon, hiddenBoostedIcon, plate, lockNote, yShown, yHidden, yInactive, hideAnim,
        alphaAnim, ACTION(UI_SpawnDareDiri))
