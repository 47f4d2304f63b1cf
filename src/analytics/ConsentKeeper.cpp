#include "analytics/ConsentKeeper.h"

#include "analytics/api/ConsentState.h"
#include "analytics/api/SettingsAnalyticEvents.h"
#include "core/util/SavePreferences.h"
#include "outside/Analytics.h"

ConsentKeeper::ConsentKeeper() { on(&ConsentKeeper::OnDecided); }

void ConsentKeeper::OnDecided(const DataComplianceModifiedAnalyticEvent& decision) {
    using enum DataComplianceStateType;
    const ConsentState state = decision.DataComplianceState == OptedIn    ? ConsentState::ConsentGiven
                               : decision.DataComplianceState == OptedOut ? ConsentState::ConsentDeclined
                                                                          : ConsentState::DataDeletionRequested;
    _preferences->setInt(DataConsentKey, int(state));
    SavePreferences(*_preferences);
    if (state == ConsentState::ConsentGiven)
        _analytics->StartDataCollection();
    else
        _analytics->StopDataCollection();
}
