#pragma once
#include <optional>

#include "analytics/api/AdAnalyticEvent.h"
#include "engine/base/scope.h"

class AdManager;
class NetworkCheck;

// Tells analytics what becomes of advertisements, and what they earn. A tap and the time of a load are held back until
// the next news of an advertisement, which says what they were about.
class AdReports : public Living {
public:
    ~AdReports() override { end(); }
    void ListenTo(AdManager& manager);
    void NoteTap() { _isTapHeld = true; }
    void MeasureLoadTime(bool isLoaded);  // every few frames

private:
    void ReportAndFlush(AdAnalyticEvent::ServeStatus status, AdParameters parameters);

    Inject<NetworkCheck> _networkCheck;
    std::optional<float> _timeSinceLastAdLoaded;  // while it is measured
    std::optional<float> _heldLoadTime;
    bool _isTapHeld = false;
};
