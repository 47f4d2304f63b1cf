#include "ui/widgets/CountdownLabel.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/time/ITimeService.h"
#include "engine/base/need.h"
#include "localisation/labels/UILocLabelTextMesh.h"

CONTENT(CountdownLabel, "sentence", _sentence, "afterwards", _afterwards, "options", _options, "units", _units)

void CountdownLabel::CountTo(DateTime end) {
    _end = end;
    _shownSeconds = -1;
    Write();
}

void CountdownLabel::Update() {
    Write();
    if (!_end || _shownSeconds > 0) return;
    _end.reset();
    OnEnded();
}

void CountdownLabel::Write() {
    if (!_end) return;
    const auto left = int64_t(std::ceil(std::max((*_end - _timeService->Now()).TotalSeconds(), 0.0)));
    if (std::exchange(_shownSeconds, left) == left) return;
    auto& label = need(object().get<UILocLabelTextMesh>());
    if (left == 0 && _afterwards) return label.Set(_afterwards);
    const std::string time = GetFormattedTimeFromSeconds(float(left), _options, _units, false, true);
    if (_sentence)
        label.Set({_sentence, {time}});
    else
        label.SetTextDirectly(time);
}
