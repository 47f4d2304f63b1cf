#pragma once
#include "analytics/AnalyticEvent.h"
#include "analytics/api/ConsentState.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"

class IAnalytics;
class IPartnerAnalytics;
class IPlayerDataService;
class Preferences;

// Passes events on to IAnalytics, but only with the player's consent, which this service stores. When the consent
// changes, IAnalytics and IPartnerAnalytics are started or stopped, or have their data deleted.
class TollmarkAnalyticsService : public LivingObject {
public:
    TollmarkAnalyticsService();

    // Called for each event before it is recorded. Parameters that listeners set in the object are added to the event's
    // own.
    Event<const std::string&, Json&> OnFillDefaultParameters;

    bool IsAbleToSendAnalytics() const { return _isAbleToSendAnalytics; }
    ConsentState DataTrackingConsentStatus() const;
    void ResolveAnalyticConsentState(ConsentState consent);

    void FireEvent(const std::string& eventName, const Json& parameters);
    static size_t GetEventSizeBytes(const Json& record);

private:
    enum class DataTrackingStatusTypes {
        Uninitialised,
        UninitialisedExceptEngineAnalytics,  // consent has been given, and IAnalytics runs already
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
    std::vector<AnalyticEvent> _early;  // events that wait for the save, which tells whether the player is a tester
};
