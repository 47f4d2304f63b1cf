#include "analytics/launch/TrackingConsent.h"

#include <utility>

#include "engine/base/log.h"
#include "engine/scene/prefab.h"

CONTENT(TrackingConsent, inGamePrompt, keyedDataContainer)

TrackingConsentState TrackingConsent::GetConsentState() {
    return TrackingConsentState(KeyedData().ReadKeyedInt(RESULT_PREF_KEY, int(TrackingConsentState::Denied)));
}

void TrackingConsent::RequestConsent() {
    const auto confirm = callback(&TrackingConsent::ConfirmTracking);
    if (inGamePrompt && inGamePrompt->ShowDialog(confirm, callback(&TrackingConsent::DeclineTracking))) return;
    logError("TrackingConsent is unable to request tracking permission from the player. Assuming denied");
    DeclineTracking();
}

void TrackingConsent::PollTrackingConsent(Callback<TrackingConsentState> onState) {
    if (!_determination.running() && GetConsentState() != TrackingConsentState::Unknown)
        return onState(GetConsentState());
    _waiting.push_back(onState);
    if (!_isEnabled)
        logError("TrackingConsent is unable to wait for the consent state, as this object is disabled");
    else if (!_determination.running())
        _determination = DetermineConsent();
}

void TrackingConsent::OnEnable() {
    _isEnabled = true;
    if (!_waiting.empty()) _determination = DetermineConsent();
}

void TrackingConsent::OnDisable() {
    _isEnabled = false;
    _determination.cancel();
}

Task<> TrackingConsent::DetermineConsent() {
    RequestConsent();
    co_await until([this] { return GetConsentState() != TrackingConsentState::Unknown; });
    while (!_waiting.empty()) {
        for (const auto& onState : std::exchange(_waiting, {})) onState(GetConsentState());
    }
}
