#pragma once
#include <map>

#include "engine/base/scope.h"
#include "outside/Attribution.h"
#include "outside/LocalTransport.h"
#include "outside/OnlineServices.h"
#include "outside/PurchaseAnalytics.h"
#include "outside/SecondCollector.h"

class DeviceId;
class OutsideFaults;
class PartnerRecords;

// These classes stand in for the partners of the game's makers. Nothing leaves the machine, and the partners' ids for
// this device are made up. In OutsideFaults, an operation has the name of its function, except for "StartAttribution"
// and "StartPurchaseAnalytics".

class LocalOnlineServices : public Living, public IOnlineServices {
public:
    Task<> Initialise(std::string environment) override;
    std::string AnalyticsUserId() const override;
    std::string AdvertisingId() const override;

private:
    Inject<OutsideFaults> _faults;
    Inject<DeviceId> _deviceId;
};

// SetConsent and ResetAnalyticsData concern the records of all partners.
class LocalSecondCollector : public Living, public ISecondCollector {
public:
    Task<DependencyStatus> CheckAndFixDependencies() override;
    std::string AppId() const override { return "1:0:linux:tollmark"; }
    void SetReportUncaughtExceptionsAsFatal(bool isFatal) override { ReportsAsFatal = isFatal; }
    void SetConsent(bool isGranted) override;
    void ResetAnalyticsData() override;
    void LogEvent(const std::string& name, Json parameters) override;
    void SetUserProperty(const std::string& name, const std::string& value) override;

    std::map<std::string, std::string> UserProperties;
    bool ReportsAsFatal = false;

private:
    Inject<OutsideFaults> _faults;
    Inject<PartnerRecords> _records;
};

class LocalAttribution : public Living, public IAttribution {
public:
    void Start(AttributionConfig config) override;
    void RequestDeviceId(Callback<const std::string&> answer) override;
    void SetGlobalParameter(const std::string& name, const std::string& value) override;
    void TrackEvent(const std::string& token) override;
    void TrackAdRevenue(const AttributedAdRevenue& revenue) override;

    AdjustAttribution Road{"Organic", "Organic", "word_of_mouth", "friends", "sweet_quarry"};
    std::map<std::string, std::string> GlobalParameters;

private:
    Task<> Attribute(AttributionConfig config);
    Task<> TellDeviceId(Callback<const std::string&> answer);

    Inject<OutsideFaults> _faults;
    Inject<PartnerRecords> _records;
    Inject<DeviceId> _deviceId;
    bool _isStarted = false;
    Task<> _telling;
};

// Only remembers the calls that it gets.
class LocalPurchaseAnalytics : public Living, public IPurchaseAnalytics {
public:
    void Start(PurchaseAnalyticsConfig config) override;
    void SetUserProperty(const std::string& name, const std::string& value) override;
    void SyncPurchases() override;

    std::optional<PurchaseAnalyticsConfig> Config;  // set by Start
    std::map<std::string, std::string> UserProperties;
    int Syncs = 0;

private:
    void NeedStart() const;

    Inject<OutsideFaults> _faults;
};

// The makers' own server. It serves the list of testers' devices, content/backend/DebugIds.json. In OutsideFaults, the
// operation is called "GetDebugIds".
class MakerServer : public LocalTransport {
    Task<HttpResponse> Serve(HttpRequest request) override;

    Inject<OutsideFaults> _faults;
};
