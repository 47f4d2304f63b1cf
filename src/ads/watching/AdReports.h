#pragma once
#include <optional>

#include "analytics/api/AdAnalyticEvent.h"
#include "engine/base/scope.h"

class AdManager;
class NetworkCheck;

// Reports ad events and ad revenue to analytics. Taps and load times are held back until a later ad event, because only
// that event identifies the ad.
class AdReports : public LivingObject {
public:
    ~AdReports() override { end(); }
    void ListenTo(AdManager& manager);
    void NoteTap() { _isTapHeld = true; }
    void MeasureLoadTime(bool isLoaded);  // called every few frames

private:
    void ReportAndFlush(AdAnalyticEvent::ServeStatus status, AdParameters parameters);

    Inject<NetworkCheck> _networkCheck;
    std::optional<float> _loadingSeconds;  // load time of the current ad so far; empty if none is loading
    std::optional<float> _heldLoadTime;
    bool _isTapHeld = false;
};
