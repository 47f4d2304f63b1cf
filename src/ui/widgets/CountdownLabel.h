#pragma once
#include <optional>

#include "core/text/DurationText.h"
#include "core/text/LocID.h"
#include "core/time/DateTime.h"
#include "engine/base/scope.h"
#include "engine/scene/scene.h"

class ITimeService;
class UILocLabelTextMesh;

// Shows on the label beside it how much time is left until a moment of the game's clock (widget Countdown).
class CountdownLabel : public Component {
public:
    void CountTo(DateTime end);
    void Stop() { _end.reset(); }
    Event<> OnEnded;  // called once, when the time has run out; a hidden label calls it when it is shown

protected:
    void OnEnable() override { Write(); }
    void Update() override;

    LocID _sentence;    // a text that has the time as its [0]; if empty, the label shows only the time
    LocID _afterwards;  // the text once the time has run out; if empty, the label shows that no time is left
    TimeFormatOptions _options = TimeFormatOptions::SequentialNumbersOnly;
    int _units = 2;

private:
    void Write();

    std::optional<DateTime> _end;
    int64_t _shownSeconds = -1;
    Inject<ITimeService> _timeService;
};
