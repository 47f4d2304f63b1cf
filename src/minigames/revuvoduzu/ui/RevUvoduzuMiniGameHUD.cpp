#include <optional>

#include "app/api/GameModeMessages.h"
#include "core/time/TimeScaleHold.h"
#include "engine/animation/motions.h"
#include "engine/canvas/toggle.h"
#include "engine/storage/preferences.h"
#include "minigames/api/RevUvoduzuMessages.h"
#include "minigames/revuvoduzu/RevUvoduzuMinigameManager.h"
#include "minigames/revuvoduzu/crowd/RevUvoduzuPlayer.h"
#include "minigames/ui/MiniGameHUD.h"

// The HUD of the crowd runner, with a pause button.
class RevUvoduzuMiniGameHUD : public MiniGameHUD {
public:
    void TriggerEndGame() override {
        AllowPause(false);
        MiniGameHUD::TriggerEndGame();
        const bool isLost = Runner() && Runner()->Player().IsDead();
        wonTitle->setActive(!isLost);
        lostTitle->setActive(isLost);
        _celebration = Celebrate();
    }

    bool RunsByItself() const override { return true; }
    bool IsPaused() const override { return _pause.has_value(); }

protected:
    void OnInit() override {
        MiniGameHUD::OnInit();
        on(pauseToggle->onChanged, &RevUvoduzuMiniGameHUD::OnPauseToggled);
        on([this](const MCTriggerEndGameEvent&) { TriggerEndGame(); });
        // Disable pausing, because a pause would freeze the delay before the restart or the end of the game.
        on([this](const RevUvoduzu::MCTriggerDeathEvent&) {
            AllowPause(false);
            whyLost->setActive(true);
            if (!Runner() || Runner()->IsLastTry()) return;
            onceMore->setActive(true);
            punchScale(*this, *onceMore, {.by = {0.3f, 0.3f, 0}, .seconds = 0.3});
        });
        on([this](const ActiveScopeDisposedEvent&) { AllowPause(false); });
    }

    void OnTurnOn() override {
        MiniGameHUD::OnTurnOn();
        AllowPause(true);
        whyLost->setActive(false);
        onceMore->setActive(false);
        if (!Runner() || _preferences->has(handSeenKey)) return;
        _preferences->setInt(handSeenKey, 1);
        TriggerFTUE(true);
        Runner()->NoteHandShown();
    }

    void OnTurnOff() override {
        MiniGameHUD::OnTurnOff();
        AllowPause(false);
        _celebration.cancel();
    }

    Ref<Toggle> pauseToggle;
    Ref<SceneObject> pausedContainer, whyLost, onceMore;
    Ref<SceneObject> wonTitle, lostTitle;  // the titles at the end of the game

private:
    static constexpr const char* handSeenKey = "HasSeenMobFTUE";

    RevUvoduzuMinigameManager* Runner() const { return dynamic_cast<RevUvoduzuMinigameManager*>(_manager.get()); }

    void OnPauseToggled(bool paused) {
        pausedContainer->setActive(paused);
        _pause.reset();
        if (paused) _pause.emplace(0);
    }

    void AllowPause(bool allow) {
        pauseToggle->setSilently(false);
        pauseToggle->object().setActive(allow);
        OnPauseToggled(false);
    }

    // Plays the end-of-game effects in time with the chest, which bursts open after half a second.
    Task<> Celebrate() {
        co_await seconds(0.5);
        publish(MCConfettiSFXEvent());
        co_await seconds(0.5);
        publish(MCFinishTextAppearSFXEvent());
        if (Runner()) CountUpToWhatIsPaid(Runner()->PrizesOnScreen());
    }

    std::optional<TimeScaleHold> _pause;
    Task<> _celebration;
    Inject<Preferences> _preferences;
};
CONTENT(RevUvoduzuMiniGameHUD, BASE(MiniGameHUD), pauseToggle, pausedContainer, whyLost, onceMore, wonTitle, lostTitle)
