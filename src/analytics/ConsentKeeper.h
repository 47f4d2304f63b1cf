#pragma once
#include "engine/base/scope.h"

class IAnalytics;
class Preferences;
struct DataComplianceModifiedAnalyticEvent;

// Keeps what the player has decided about data collection, and starts or stops that.
class ConsentKeeper : public Living {
public:
    ConsentKeeper();

private:
    void OnDecided(const DataComplianceModifiedAnalyticEvent& decision);

    Inject<IAnalytics> _analytics;
    Inject<Preferences> _preferences;
};
