#pragma once
#include "analytics/AnalyticEvent.h"
#include "analytics/api/ConsentState.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"

class IAnalytics;
class IPartnerAnalytics;
class IPlayerDataService;
class Preferences;

// Sends events to IAnalytics if the player has consented. Also stores the consent. When it changes, IAnalytics and
// IPartnerAnalytics start or stop collecting data, or delete what they have collected.
class TollmarkAnalyticsService : public LivingObject {
public:
    TollmarkAnalyticsService();

    // Raised before an event is recorded. Listeners can set extra parameters for the event in the JSON object.
    Event<const std::string&, Json&> OnFillDefaultParameters;

    bool IsAbleToSendAnalytics() const { return _isAbleToSendAnalytics; }
    ConsentState DataTrackingConsentStatus() const;
    void ResolveAnalyticConsentState(ConsentState consent);

    void FireEvent(const std::string& eventName, const Json& parameters);
    static size_t GetEventSizeBytes(const Json& record);

private:
    enum class DataTrackingStatusTypes {
        Uninitialised,
        UninitialisedExceptEngineAnalytics,  // consent was given earlier, and IAnalytics is already running
        TrackingStarted,
        TrackingStopped,
        TrackingDeleteRequested
    };
    void ApplyConsent(ConsentState consent);
    void Event_AnalyticsRequested(const AnalyticEvent& event);
    Task<> SendEarlyEvents();

    Inject<IAnalytics> _analytics;
    Inject<IPartnerAnalytics> _partnerAnalytics;
    Inject<IPlayerDataService> _playerDataService;
    Inject<Preferences> _preferences;
    DataTrackingStatusTypes _dataTrackingStatus = DataTrackingStatusTypes::Uninitialised;
    bool _isAbleToSendAnalytics = false;
    // Events queued until the save is loaded, because only the save says whether the player is a tester.
    std::vector<AnalyticEvent> _early;
};
