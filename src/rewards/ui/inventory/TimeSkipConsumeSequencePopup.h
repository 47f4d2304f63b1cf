#pragma once
#include "core/application/FromLevel.h"
#include "core/text/DurationText.h"
#include "presentation/haptics/ProgressHaptics.h"
#include "rewards/api/TimeSkipMessages.h"
#include "rewards/ui/inventory/SkippablePopup.h"

class AddressableImage;
class ConfigService;
class ConsumableService;
class Label;
struct BaseItemVariant;
struct TimeSkipConsumptionProgress;

// Uses time skips while the player watches the level race, and counts the time and the gold. Its stages are an intro,
// the skip itself, and an outro after which the gold flies to the bar.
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
    FromLevel<ConsumableService> _consumableService;
};
