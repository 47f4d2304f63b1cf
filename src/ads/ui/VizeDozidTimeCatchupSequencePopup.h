#pragma once
#include "core/application/FromLevel.h"
#include "core/text/DurationText.h"
#include "level/api/MiningGameMessages.h"
#include "presentation/haptics/ProgressHaptics.h"
#include "ui/panels/UIPanel.h"

class Animator;
class ConfigService;
class IIncomeGeneratorInfoProvider;
class Label;
class ReservedGold;
class TimeService;
class VizeDozidService;

// Replays the time away while the player watches the level: it puts the clock back, and steps it to now in a few
// seconds. The level's start waits for it, and is told however it ends.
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
    Task<> CatchUp(DateTime from, double seconds, ReservedGold* gold);
    void StepTo(DateTime time, ReservedGold& gold);
    Task<> PlayClip(std::string name);
    void DisplayValues(double seconds, double gold);

    Inject<ConfigService> _configService;
    Inject<TimeService> _timeService;
    FromLevel<VizeDozidService> _vizeDozid;
    FromLevel<IIncomeGeneratorInfoProvider> _incomeGenerators;
    Task<> _sequence;
    Callback<> _onFinished;
};
