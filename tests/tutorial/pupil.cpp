#include "tutorial/pupil.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "core/save/SaveMessages.h"
#include "core/util/EnumValues.h"
#include "engine/canvas/screen.h"
#include "engine/input/pointer.h"
#include "hud/api/HudPanelIds.h"
#include "localisation/LocManager.h"
#include "player/greedy_player.h"
#include "tutorial/FTUESection.h"
#include "tutorial/FTUEService.h"
#include "tutorial/api/FTUEMessages.h"
#include "tutorial/api/TutorialPanelIds.h"
#include "tutorial/overlay/PNL_FTUEDarkenator.h"
#include "tutorial/steps/ClickSteps.h"
#include "ui/panels/UIPanelService.h"
#include "ui/pointers/FTUEHand.h"

static const WayOut followTheGuide(TollmarkPanelIds::FTUE_DARKENATOR, [](Driver& game) { Pupil(game).act(); });

FTUEService& tutorialOf(Driver& game) { return game.service<FTUEService>(); }
PNL_FTUEDarkenator& overlayOf(Driver& game) { return PNL_FTUEDarkenator::Of(game.service<UIPanelService>()); }

int activeStepOf(Driver& game) {
    const auto* tutorial = ServiceUtilities::TryGetServiceItem<FTUEService>();
    const FTUESection* section = game.isRunning() && tutorial ? tutorial->ActiveFTUESection() : nullptr;
    for (int i = 0; section && i < int(section->Steps.size()); ++i) {
        if (section->Steps[size_t(i)].get() == section->ActiveStep()) return i;
    }
    return -1;
}

void beginTutorial(Driver& game, const std::vector<FTUESectionId>& toCome) {
    for (const FTUESectionId id : enumValues<FTUESectionId>())
        tutorialOf(game).MarkFTUECompleted(id, !std::ranges::count(toCome, id));
    publish(SaveGameEvent{.ForceSave = true});  // otherwise a crash would bring the other sections back
    FTUEService::FTUEEnabled = true;
    publish(CheckFTUEEvent());
}

void Pupil::watchStep() {
    const int index = activeStepOf(_game);
    const std::string step = index < 0 ? "" : format("{}_{:02}", enumName(*tutorialOf(_game).ActiveFTUE()), index);
    if (!_step.empty()) longestStep = std::max(longestStep, _game.time() - _stepBegan);
    if (std::exchange(_step, step) != step) _stepBegan = _game.time();
}

void Pupil::act() {
    watchStep();
    const auto* tutorial = ServiceUtilities::TryGetServiceItem<FTUEService>();
    if (_step.empty() && tutorial && tutorial->ActiveFTUE()) return _game.frame();  // the section is about to start
    if (std::exchange(_top, _game.topPanel()) != _top) _attempts = 0;
    const FTUEStep* step = _step.empty() ? nullptr : tutorialOf(_game).ActiveFTUESection()->ActiveStep();
    const std::string kind = step ? step->ClassName() : "";
    const bool endsByItself = kind == "FTUEStep_Suggest" || kind == "FTUEStep_ShowInfoGraphic";
    if (endsByItself) return _game.frame();
    if (step && reads(*step)) return _game.frame();
    if (_top != TollmarkPanelIds::FTUE_DARKENATOR) {
        _game.tryToLeave(_attempts++);
        return _game.wait(_top == TollmarkPanelIds::HUD ? 0.1 : 0.4);
    }
    const FTUEHand& hand = overlayOf(_game).HandFTUE();
    if (!picturePrefix.empty() && step && step->Dialogue && _drawnStep != _step) {
        if (_game.time() - _stepBegan < (hand.PointsAt() ? 0.5 : 1.1)) return _game.frame();
        if (hand.PointsAt() || dynamic_cast<const FTUEStep_WaitTapScreen*>(step))
            _game.picture(picturePrefix + (_drawnStep = _step));
    }
    if (!hand.PointsAt())
        _game.tapScreen(Screen::current().size() / 2);
    else if (onlyTaps || hand.CurrentGesture() == HandGesture::Tap)
        _game.tapScreen(*hand.PointsAt());
    else
        swipeLikeTheHand();
    _game.wait(0.1);
}

bool Pupil::reads(const FTUEStep& step) const {
    if (!step.Dialogue || secondsAWord == 0) return false;
    const std::string line = LocManager::GetTextViaLocHashID(step.Dialogue);
    return _game.time() - _stepBegan < secondsAWord * double(std::ranges::count(line, ' ') + 1);
}

void Pupil::swipeLikeTheHand() {
    const FTUEHand& hand = overlayOf(_game).HandFTUE();
    const auto placeOf = [&](HandGesture gesture) {
        while (hand.PointsAt() && hand.CurrentGesture() != gesture && hand.CurrentGesture() != HandGesture::Tap)
            _game.frame();
        return hand.CurrentGesture() == gesture ? hand.PointsAt() : std::nullopt;
    };
    const auto from = placeOf(HandGesture::TapFadeIn), to = placeOf(HandGesture::TapFadeOut);
    if (!from || !to) return;
    _game.note(format("swipe from {:.0f} {:.0f} to {:.0f} {:.0f}", from->x, from->y, to->x, to->y));
    _game.swipe(*from, *to, 4);
}

void Pupil::playUntil(std::string_view what, const std::function<bool()>& isDone, double limit) {
    for (const double end = _game.time() + limit; !isDone(); act()) {
        if (_game.time() > end)
            _game.fail(format("Played {} s in vain for {}. Now: {}\n{}", limit, what, _step, complaints));
    }
    watchStep();
}

void Pupil::finish(FTUESectionId section, double limit) {
    const auto isOver = [&] {
        return tutorialOf(_game).HasCompletedFTUE(section) && tutorialOf(_game).ActiveFTUE() != section;
    };
    playUntil("the end of " + enumName(section), isOver, limit);
}

void Pupil::playUpTo(FTUESectionId section, int step) {
    if (tutorialOf(_game).ActiveFTUE() == section && activeStepOf(_game) == step) return;
    struct Stop : LivingObject {  // interrupts playUntil() as soon as the step starts, even during a touch
        Stop(Driver& game, FTUESectionId section, int step) {
            on([&game, section, step](const StartedFTUEStepEvent& started) {
                if (started.FTUESectionId == section && started.FTUEStepIndex == step) game.interruptAt = 0;
            });
        }
    } stop(_game, section, step);
    try {
        playUntil(format("step {} of {}", step, enumName(section)), [] { return false; });
    } catch (Driver::Interrupted) {
        Pointer::current().move({1, 1});  // do not release the finger on something that the new step has put there
        Pointer::current().release();
    }
}

void playGuided(GreedyPlayer& player, Pupil& pupil, double pause, const std::function<bool()>& isDone) {
    Driver& game = player.game;
    const auto isPlaying = std::make_shared<bool>(true);
    game.hear<StartedFTUEEvent>([&game, isPlaying](const StartedFTUEEvent&) {
        if (*isPlaying) game.interruptAt = 0;
    });
    while (!isDone()) {
        try {
            if (tutorialOf(game).ActiveFTUE()) {
                pupil.act();
            } else {
                game.wait(pause);
                player.act();
            }
        } catch (Driver::Interrupted) {
            Pointer::current().release();
        }
        game.interruptAt = 1e18;
    }
    *isPlaying = false;
}

void comeBackGuided(Driver& game) {
    game.start();
    FTUEService::FTUEEnabled = true;
    publish(CheckFTUEEvent());
}
