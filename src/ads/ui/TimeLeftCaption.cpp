#include "ads/ui/TimeLeftCaption.h"

#include <utility>

#include "core/text/DurationText.h"
#include "core/time/TimeSpan.h"
#include "ui/widgets/buttons/SideButton.h"

void TimeLeftCaption::Show(SideButton& button, int64_t seconds) {
    if (seconds == std::exchange(_seconds, seconds)) return;
    std::string text =
        seconds < TimeSpan::FromDays(1).TotalSeconds()
            ? GetFormattedTimeFromSeconds(float(seconds), TimeFormatOptions::LowPrecision, 4, false, true)
            : CountdownText(double(seconds));  // the other format would write "1d" for almost two days
    if (text == _text) return;
    _text = std::move(text);
    button.SetCaption(std::string_view(_text));
}
