#include <algorithm>
#include <utility>

#include "ads/api/AdsPanelIds.h"
#include "ads/vizedozid/VizeDozidService.h"
#include "core/application/InjectFromLevel.h"
#include "core/text/DurationText.h"
#include "core/time/TimeMessages.h"
#include "core/time/TimeScaleHold.h"
#include "core/time/TimeService.h"
#include "engine/animation/animator.h"
#include "engine/animation/motions.h"
#include "engine/base/log.h"
#include "engine/canvas/label.h"
#include "engine/scene/prefab.h"
#include "level/api/MiningGameMessages.h"
#include "level/buildings/IIncomeGeneratorInfoProvider.h"
#include "presentation/haptics/ProgressHaptics.h"
#include "rewards/api/TimeSkipMessages.h"
#include "rewards/ui/UndisplayedGold.h"
#include "rewards/ui/inventory/SkipTexts.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"
#include "ui/panels/UIPanelService.h"

namespace {
// Replays the time that the player was away: sets the clock back, then advances it to the present within a few seconds
// while the player watches the level. The level only starts once OnFinished is called, which also happens if the replay
// fails.
class VizeDozidTimeCatchupSequencePopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowVizeDozidCatchupSequenceEvent& message);

protected:
    void OnHideCalled() override;

    Ref<Label> _timeDurationDisplay, _accumulatedCurrencyDisplay;
    Ref<Animator> _sequenceAnimator;
    TimeFormatOptions _timeDisplayFormat = TimeFormatOptions::SequentialNumbersOnly;
    int _timeDisplayMaxUnits = 4;
    std::string _introAnimationName, _outroAnimationName;
    ProgressHaptics::Thresholds _sequenceHaptics = ProgressHaptics::Rising();

private:
    Task<> PlayAndClose(DateTime from, double seconds);
    Task<> Play(DateTime from, double seconds);
    Task<> CatchUp(DateTime from, double seconds, UndisplayedGold* gold);
    void StepTo(DateTime time, UndisplayedGold& gold);
    Task<> PlayClip(std::string name);
    void DisplayValues(double seconds, double gold);

    Inject<ConfigService> _configService;
    Inject<TimeService> _timeService;
    InjectFromLevel<VizeDozidService> _vizeDozid;
    InjectFromLevel<IIncomeGeneratorInfoProvider> _incomeGenerators;
    Task<> _sequence;
    Callback<> _onFinished;
};
}  // namespace

CONTENT(VizeDozidTimeCatchupSequencePopup, BASE(UIPanel_Popup), _timeDurationDisplay, _accumulatedCurrencyDisplay,
        _sequenceAnimator, _timeDisplayFormat, _timeDisplayMaxUnits, _introAnimationName, _outroAnimationName,
        _sequenceHaptics)
OPENED_BY(VizeDozidTimeCatchupSequencePopup, POPUP_VIZEDOZID_TIMECATCHUP, UIShowVizeDozidCatchupSequenceEvent)

static constexpr double ReplayTimeScale = 3;

void VizeDozidTimeCatchupSequencePopup::OnShowPopup(const UIShowVizeDozidCatchupSequenceEvent& message) {
    _onFinished = message.OnFinished;
    // The popup is shown at once, even if another one is open, because the level's start waits for it.
    PanelService().Show(PanelId());
    _sequence = PlayAndClose(message.LastKnownTime, message.TotalSecondsToSkip);
}

void VizeDozidTimeCatchupSequencePopup::OnHideCalled() {
    _sequence = {};
    std::exchange(_onFinished, {})();
}

Task<> VizeDozidTimeCatchupSequencePopup::PlayAndClose(DateTime from, double seconds) {
    try {
        co_await Play(from, seconds);
    } catch (const std::exception& error) {
        logException(error, "VizeDozidTimeCatchupSequencePopup");
    }
    PanelService().Hide(PanelId());
}

Task<> VizeDozidTimeCatchupSequencePopup::Play(DateTime from, double seconds) {
    const ClockHold clock(*_timeService);
    UndisplayedGold gold;
    DisplayValues(0, 0);
    StepTo(from, gold);  // sets all countdowns back to where the player left them
    co_await PlayClip(_introAnimationName);
    co_await CatchUp(from, seconds, &gold);
    DisplayValues(seconds, gold.Amount());
    co_await PlayClip(_outroAnimationName);
    gold.FlyFrom(_accumulatedCurrencyDisplay->object());
}

Task<> VizeDozidTimeCatchupSequencePopup::CatchUp(DateTime from, double seconds, UndisplayedGold* gold) {
    const GameStateHold state(GameStateTypes::TimeSkipLerp);
    publish(TimeSkipStartedEvent());
    const TimeScaleHold haste(ReplayTimeScale);
    ProgressHaptics haptics(_sequenceHaptics);
    const double duration = _vizeDozid->CatchUpDuration();
    for (double timer = 0, progress = 0; progress < 1;) {
        co_await nextFrame();
        timer += Game::current().realFrameTime();
        progress = timer < duration ? timer / duration : 1;
        StepTo(from + TimeSpan::FromSeconds(seconds * progress), *gold);
        DisplayValues(seconds * progress, gold->Amount());
        publish(TimeSkipTickEvent());
        haptics.Reach(float(progress));
    }
}

// Reads the gold before publishing the time skip, because the generators report zero earnings after that message.
void VizeDozidTimeCatchupSequencePopup::StepTo(DateTime time, UndisplayedGold& gold) {
    _timeService->Update(SecondsToTicks(Game::current().realFrameTime()), time.Ticks(), true);
    gold.Add(_incomeGenerators->TotalIncomeEarnedLastCycle());
    publish(TriggerTimeSkipEvent());
}

Task<> VizeDozidTimeCatchupSequencePopup::PlayClip(std::string name) {
    if (!_sequenceAnimator) co_return;
    _sequenceAnimator->play(NameHash(name));
    co_await endOf(*_sequenceAnimator, NameHash(name));
}

void VizeDozidTimeCatchupSequencePopup::DisplayValues(double seconds, double gold) {
    _timeDurationDisplay->setText(SkipTexts::Duration(float(seconds), _timeDisplayFormat, _timeDisplayMaxUnits));
    _accumulatedCurrencyDisplay->setText(SkipTexts::Gold(*_configService, gold));
}
