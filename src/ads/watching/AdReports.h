#pragma once
#include <optional>

#include "analytics/api/AdAnalyticEvent.h"
#include "engine/base/scope.h"

class AdManager;
class NetworkCheck;

// Tells analytics what becomes of advertisements, and what they earn. Taps and loading times are reported together with
// a later event of an advertisement, because only that event says which advertisement it was.
class AdReports : public LivingObject {
public:
    ~AdReports() override { end(); }
    void ListenTo(AdManager& manager);
    void NoteTap() { _isTapHeld = true; }
    void MeasureLoadTime(bool isLoaded);  // called every few frames

private:
    void ReportAndFlush(AdAnalyticEvent::ServeStatus status, AdParameters parameters);

    Inject<NetworkCheck> _networkCheck;
    std::optional<float> _timeSinceLastAdLoaded;  // in seconds; empty while nothing is measured
    std::optional<float> _heldLoadTime;
    bool _isTapHeld = false;
};
