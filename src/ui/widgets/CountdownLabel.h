#pragma once
#include <optional>

#include "core/text/DurationText.h"
#include "core/text/LocID.h"
#include "core/time/DateTime.h"
#include "engine/base/scope.h"
#include "engine/scene/scene.h"

class ITimeService;
class UILocLabelTextMesh;

// Lets the label beside it show the time until a moment of the game's clock (widget Countdown). It writes once a
// second, and only while it is shown.
class CountdownLabel : public Component {
public:
    void CountTo(DateTime end);
    void Stop() { _end.reset(); }
    Event<> OnEnded;  // once; when the time has run out while it was hidden, as soon as it is shown

protected:
    void OnEnable() override { Write(); }
    void Update() override;

    LocID _sentence;    // has the time as [0]; without one, the time stands alone
    LocID _afterwards;  // what it says once the time has run out; without one, that none is left
    TimeFormatOptions _options = TimeFormatOptions::SequentialNumbersOnly;
    int _units = 2;

private:
    void Write();

    std::optional<DateTime> _end;
    int64_t _shownSeconds = -1;
    Inject<ITimeService> _timeService;
};
