#include "core/text/NumberText.h"
#include "engine/animation/motions.h"
#include "engine/canvas/button.h"
#include "engine/canvas/image.h"
#include "engine/canvas/label.h"
#include "engine/scene/prefab.h"
#include "minigames/api/JubbleDropMessages.h"
#include "minigames/jubbledrop/JDManager.h"
#include "minigames/ui/MiniGameHUD.h"
#include "minigames/ui/MiniGamePrizeCounter.h"
#include "ui/widgets/FillBar.h"
#include "ui/widgets/buttons/PaidButton.h"

// The HUD of the drop board. Shows the points and the progress towards the next prize. When a prize is won, it flies to
// its counter.
class JubbleDropMiniGameHUD : public MiniGameHUD {
protected:
    void OnInit() override {
        MiniGameHUD::OnInit();
        // Guards against accidental taps while dropping coins, which would forfeit the remaining coins.
        PaidButton::On(*enough->get<Button>());
        on([this](const JDTriggerEndGameEvent&) {
            enough->setActive(false);
            TriggerEndGame();
            const Vec3 middle = endGameGroup->position();
            CountUpToWhatIsPaid({middle.x, middle.y});
        });
    }

    void OnTurnOn() override {
        MiniGameHUD::OnTurnOn();
        _previousJDReward = _currentJDReward = nullptr;
        ballMeter->SetAmount(0);
        prizeWon->setActive(false);
        enough->setActive(false);
        auto* board = dynamic_cast<JDManager*>(_manager.get());
        if (!board) return;
        UpdatePrizeAmount(0);
        on(board->OnPointsIncreased, &JubbleDropMiniGameHUD::UpdatePrizeAmount);
    }

    Ref<Label> ballCounter, prizeAmount;
    Ref<FillBar> ballMeter;
    Ref<Image> prizeImage;
    Ref<SceneObject> prizeWon;  // shown once the last prize is won
    Ref<SceneObject> enough;    // the button to end the game early, once the last prize is won

    void UI_Enough() {
        if (_manager && !_manager->GameEnded()) _manager->TriggerEndGame();
    }

private:
    void UpdatePrizeAmount(int points) {
        ballCounter->setText(format("{}", points));
        if (prizeWon->active()) return;
        if (!_currentJDReward || points >= _currentJDReward->PointsNeeded) NextPrize(points);
        const int from = _previousJDReward ? _previousJDReward->PointsNeeded : 0, to = _currentJDReward->PointsNeeded;
        ballMeter->FillTo(points >= to ? 1 : float(points - from) / float(to - from));
    }

    void NextPrize(int points) {
        _previousJDReward = _currentJDReward;
        if (_previousJDReward) {
            const Vec3 place = prizeImage->object().position();
            GrantRewardFlyout(_manager->PrizeOf(*_previousJDReward->Reward), {place.x, place.y});
            punchScale(*this, *prizeImage->object().parent(), {.by = {0.3f, 0.3f, 0}, .seconds = 0.3});
        }
        _currentJDReward = &_manager->GameSettings().RewardProfile->GetReward(points);
        prizeWon->setActive(_currentJDReward == _previousJDReward);
        enough->setActive(prizeWon->active() && !_manager->GameEnded());
        const MiniGamePrize prize = _manager->PrizeOf(*_currentJDReward->Reward);
        prizeImage->setSprite((prize.Cards ? cardCounter : elixirCounter)->Sprite());
        prizeAmount->setText(ToAbbreviatedString(prize.Cards ? prize.Cards : prize.Elixir));
    }

    const JDReward *_previousJDReward = nullptr, *_currentJDReward = nullptr;
};
CONTENT(JubbleDropMiniGameHUD, BASE(MiniGameHUD), ballCounter, ballMeter, prizeAmount, prizeImage, prizeWon, enough,
        ACTION(UI_Enough))
