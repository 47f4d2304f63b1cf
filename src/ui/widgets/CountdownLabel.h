#pragma once
#include <optional>

#include "core/text/DurationText.h"
#include "core/text/LocID.h"
#include "core/time/DateTime.h"
#include "engine/base/scope.h"
#include "engine/scene/scene.h"

class ITimeService;
class UILocLabelTextMesh;

// Shows a countdown in the label on the same object (widget Countdown).
class CountdownLabel : public Component {
public:
    void CountTo(DateTime end);
    void Stop() { _end.reset(); }
    Event<> OnEnded;  // called when the time is up or, if the label is hidden at that moment, when it is next shown

protected:
    void OnEnable() override { Write(); }
    void Update() override;

    LocID _sentence;    // a text with the time as argument [0]; if empty, only the time is shown
    LocID _afterwards;  // the text when the time is up; if empty, the countdown stays at zero
    TimeFormatOptions _options = TimeFormatOptions::SequentialNumbersOnly;
    int _units = 2;

private:
    void Write();

    std::optional<DateTime> _end;
    int64_t _shownSeconds = -1;
    Inject<ITimeService> _timeService;
};
