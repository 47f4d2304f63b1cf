#include "core/application/InjectFromLevel.h"
#include "core/config/ConfigService.h"
#include "core/text/DurationText.h"
#include "engine/animation/animator.h"
#include "engine/base/log.h"
#include "engine/canvas/label.h"
#include "engine/scene/prefab.h"
#include "presentation/haptics/ProgressHaptics.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/api/TimeSkipMessages.h"
#include "rewards/inventory/ConsumableService.h"
#include "rewards/inventory/InventorySettings.h"
#include "rewards/ui/UndisplayedGold.h"
#include "rewards/ui/inventory/SkipTexts.h"
#include "rewards/ui/inventory/SkippablePopup.h"
#include "ui/panels/OpenedBy.h"
#include "ui/widgets/AddressableImage.h"

namespace {
// Uses time-skip items. The level runs in fast-forward while the popup counts the skipped time and the gold earned. The
// stages are an intro, the skip itself, and an outro, after which the gold flies to the currency bar.
class TimeSkipConsumeSequencePopup : public SkippablePopup {
public:
    void OnShowPopup(const UIShowTimeSkipConsumeSequenceEvent& message);

protected:
    Ref<AddressableImage> _iconDisplay;
    Ref<Label> _timeDurationDisplay, _accumulatedCurrencyDisplay;
    TimeFormatOptions _timeDisplayFormat = TimeFormatOptions::SequentialNumbersOnly;
    int _timeDisplayMaxUnits = 4;
    std::string _introAnimationName, _lerpAnimationName, _outroAnimationName;
    ProgressHaptics::Thresholds _sequenceHaptics = ProgressHaptics::Rising();

private:
    struct Sequence;
    Task<> PerformSequenceAsync(RunNumber run, UIShowTimeSkipConsumeSequenceEvent use);
    Task<> Skip(Sequence* sequence, UIShowTimeSkipConsumeSequenceEvent use);
    void OnProgress(Sequence& sequence, const TimeSkipConsumptionProgress& slice);
    void DisplayCurrentValues(const Sequence& sequence);

    Inject<ConfigService> _configService;
    InjectFromLevel<ConsumableService> _consumableService;
};
}  // namespace

CONTENT(TimeSkipConsumeSequencePopup, BASE(SkippablePopup), _iconDisplay, _timeDurationDisplay,
        _accumulatedCurrencyDisplay, _timeDisplayFormat, _timeDisplayMaxUnits, _introAnimationName, _lerpAnimationName,
        _outroAnimationName, _sequenceHaptics)
OPENED_BY(TimeSkipConsumeSequencePopup, POPUP_CONSUME_TIME_SKIP_SEQUENCE, UIShowTimeSkipConsumeSequenceEvent)

// The state of one run, with its totals so far.
struct TimeSkipConsumeSequencePopup::Sequence {
    RunNumber run;
    ProgressHaptics haptics;
    double seconds = 0;
    UndisplayedGold gold{};
};

void TimeSkipConsumeSequencePopup::OnShowPopup(const UIShowTimeSkipConsumeSequenceEvent& message) {
    const auto* item = _configService->GetGlobalConfig<InventorySettings>().TryGetItemVariant(message.VariantId);
    if (!item || item->Archetype() != ItemArchetype::TimeSkip) {
        logError("[TimeSkipConsumeSequencePopup] Unable to handle the processing of invalid item variant '{}'",
                 message.VariantId);
        return message.OnFinished();
    }
    _iconDisplay->SetSprite(item->Icon);
    run(PerformSequenceAsync(BeginRun(), message));
}

Task<> TimeSkipConsumeSequencePopup::PerformSequenceAsync(RunNumber run, UIShowTimeSkipConsumeSequenceEvent use) {
    Sequence sequence{run, ProgressHaptics(_sequenceHaptics)};
    DisplayCurrentValues(sequence);
    co_await PlayAnimationAsync(NameHash(_introAnimationName), BeginStage(run));
    try {
        if (_consumableService) co_await Skip(&sequence, use);
    } catch (const Cancelled&) {  // the level has ended, and this popup outlives it
    }
    co_await PlayAnimationAsync(NameHash(_outroAnimationName), BeginStage(run));
    sequence.gold.FlyFrom(_accumulatedCurrencyDisplay->object());
    EndRun(run);
    use.OnFinished();
}

Task<> TimeSkipConsumeSequencePopup::Skip(Sequence* sequence, UIShowTimeSkipConsumeSequenceEvent use) {
    const ConsumptionRequest request{.VariantId = use.VariantId,
                                     .Quantity = use.Quantity,
                                     .Context = {.TargetPos = use.TargetPos},
                                     .OnAsyncUpdate = callback([this, sequence](const IConsumptionProgress& report) {
                                         if (auto* slice = dynamic_cast<const TimeSkipConsumptionProgress*>(&report))
                                             OnProgress(*sequence, *slice);
                                     })};
    const GameStateHold state(GameStateTypes::TimeSkipLerp);
    publish(TimeSkipStartedEvent());
    if (IsCurrent(sequence->run)) _sequenceAnimator->play(NameHash(_lerpAnimationName));
    const ConsumptionOutcome result = co_await _consumableService->ConsumeAsync(request, BeginStage(sequence->run));
    if (!result->Successful()) {
        logError("[TimeSkipConsumeSequencePopup] {}", result->ToString());
        co_return;
    }
    // The progress reports may not add up exactly to the total.
    sequence->seconds = dynamic_cast<const TimeSkipConsumptionResult&>(*result).SecondsSkipped;
    DisplayCurrentValues(*sequence);
    logInfo("[TimeSkipConsumeSequencePopup] {}", result->ToString());
}

void TimeSkipConsumeSequencePopup::OnProgress(Sequence& sequence, const TimeSkipConsumptionProgress& slice) {
    sequence.seconds += slice.DeltaSecondsSkipped;
    sequence.gold.Add(slice.DeltaGoldEarned);
    DisplayCurrentValues(sequence);
    publish(TimeSkipTickEvent());
    sequence.haptics.Reach(slice.Progress);
}

void TimeSkipConsumeSequencePopup::DisplayCurrentValues(const Sequence& sequence) {
    if (!IsCurrent(sequence.run)) return;
    _timeDurationDisplay->setText(
        SkipTexts::Duration(float(sequence.seconds), _timeDisplayFormat, _timeDisplayMaxUnits));
    _accumulatedCurrencyDisplay->setText(SkipTexts::Gold(*_configService, sequence.gold.Amount()));
}
