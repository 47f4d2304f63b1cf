#include <climits>
#include <cmath>

#include "ads/api/VizeDozidMessages.h"
#include "ads/vizedozid/VizeDozidService.h"
#include "ads/vizedozid/VizeDozidSettings.h"
#include "core/text/DurationText.h"
#include "core/util/SavePreferences.h"
#include "debug/console/BaseDebugOptions.h"
#include "engine/base/log.h"
#include "engine/storage/preferences.h"

// Debug page that changes how long the king (Vize Dozid) stays, and how long the replay of offline progress takes.
class VizeDozidDebug : public BaseDebugOptions {
public:
    VizeDozidDebug();

private:
    double TypedSeconds() const { return double(ConvertTimeToSeconds(_amountOfTimeToChange)); }
    bool CanMoveEnd(double seconds) const;
    void MoveEnd(double seconds) const;
    void AddTime() const;
    std::string RemainingTime() const;

    std::string _amountOfTimeToChange;
    Inject<VizeDozidService> _vizeDozid;
    Inject<Preferences> _preferences;
};
DEBUG_PAGE(VizeDozidDebug, Level)

VizeDozidDebug::VizeDozidDebug() {
    category("Vize Dozid Options");
    field("AmountOfTimeToChange", _amountOfTimeToChange);
    button("AddTime", &VizeDozidDebug::AddTime);
    button("RemoveTime", [this] {
        if (_vizeDozid->VizeDozidActive()) MoveEnd(-TypedSeconds());
    });
    button("EndVizeDozid", [this] { _vizeDozid->SaveData()->KingExpireTime = DateTime(); });
    value("RemainingTime", &VizeDozidDebug::RemainingTime);
    field(
        "CatchUpDurationInSeconds", [this] { return _vizeDozid->CatchUpDuration(); },
        [this](float seconds) {
            _preferences->setFloat(DebugPlayerPrefDurationKey, seconds);
            SavePreferences(*_preferences);
        })
        .range(0, 60);
    button("ResetCatchUpDuration", [this] {
        _preferences->remove(DebugPlayerPrefDurationKey);
        SavePreferences(*_preferences);
    });
    value("MaxVizeDozidTimeInMins", [this] { return _vizeDozid->Settings().MaxedOutInMins; });
    value("KingClearedJubbleCount", [this] { return _vizeDozid->SaveData()->ObstaclesDestroyed; });
}

bool VizeDozidDebug::CanMoveEnd(double seconds) const {
    if (StaysInCalendar(_vizeDozid->GetExpireTime(), seconds) && seconds / 60 < INT_MAX) return true;
    logWarning("[VizeDozidDebug] The calendar does not reach so far");
    return false;
}

void VizeDozidDebug::MoveEnd(double seconds) const {
    if (CanMoveEnd(seconds))
        _vizeDozid->SaveData()->KingExpireTime = _vizeDozid->GetExpireTime() + TimeSpan::FromSeconds(seconds);
}

void VizeDozidDebug::AddTime() const {
    if (_vizeDozid->VizeDozidActive()) return MoveEnd(TypedSeconds());
    if (!CanMoveEnd(TypedSeconds())) return;
    publish(GrantVizeDozidEvent{.MinsToGrant = int(std::nearbyint(TypedSeconds() / 60))});
}

std::string VizeDozidDebug::RemainingTime() const {
    if (!_vizeDozid->VizeDozidActive()) return "Not Active";
    return GetFormattedTimeFromSeconds(float(_vizeDozid->GetRemainingTime()), TimeFormatOptions::None, 4, false, true);
}
