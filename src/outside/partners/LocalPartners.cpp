#include "outside/partners/LocalPartners.h"

#include "engine/base/error.h"
#include "engine/data/content.h"
#include "engine/storage/ciphers.h"
#include "engine/storage/files.h"
#include "outside/DeviceId.h"
#include "outside/OutsideFaults.h"
#include "outside/partners/PartnerRecords.h"

// Returns the made-up id by which a partner knows this device, the same at every start. It does not reveal the device's
// own id, with which anybody could log in as the player.
static std::string madeUpId(const DeviceId& device, const char* purpose) {
    std::string id;
    for (const char byte : sha256(purpose + device.Text()).substr(0, 16)) id += format("{:02x}", int(uint8_t(byte)));
    return id;
}

Task<> LocalOnlineServices::Initialise(std::string environment) {
    if (!co_await _faults->Answers("Initialise")) throw Error("There is no environment '{}'", environment);
}

std::string LocalOnlineServices::AnalyticsUserId() const {
    return ExternalUserId.empty() ? madeUpId(*_deviceId, "analytics") : ExternalUserId;
}

std::string LocalOnlineServices::AdvertisingId() const {
    if (!_faults->Works("AdvertisingId")) throw Error("The device gives none");
    return madeUpId(*_deviceId, "advertising");
}

Task<DependencyStatus> LocalSecondCollector::CheckAndFixDependencies() {
    const bool isAvailable = co_await _faults->Answers("CheckAndFixDependencies");
    co_return isAvailable ? DependencyStatus::Available : DependencyStatus::UnavailableOther;
}

void LocalSecondCollector::SetConsent(bool isGranted) {
    _records->HasConsent = false;  // so a refusal counts even if the call fails
    if (_faults->Works("SetConsent")) _records->HasConsent = isGranted;
}

void LocalSecondCollector::ResetAnalyticsData() {
    if (!_faults->Works("ResetAnalyticsData")) return;
    UserProperties.clear();
    _records->Erase();
}

void LocalSecondCollector::LogEvent(const std::string& name, Json parameters) {
    if (_faults->Works("LogEvent")) _records->Write("collector", name, std::move(parameters), UserProperties);
}

void LocalSecondCollector::SetUserProperty(const std::string& name, const std::string& value) {
    if (_faults->Works("SetUserProperty")) UserProperties[name] = value;
}

void LocalAttribution::Start(AttributionConfig config) {
    if (_faults->Works("StartAttribution") && !config.AppToken.empty()) run(Attribute(std::move(config)));
}

Task<> LocalAttribution::Attribute(AttributionConfig config) {
    co_await nextFrame();
    _isStarted = true;
    config.OnAttributionChanged(Road);
}

void LocalAttribution::RequestDeviceId(Callback<const std::string&> answer) {
    if (_faults->Works("RequestDeviceId") && !_telling.running()) _telling = TellDeviceId(answer);
}

Task<> LocalAttribution::TellDeviceId(Callback<const std::string&> answer) {
    co_await frames(2);
    answer(_isStarted ? madeUpId(*_deviceId, "attribution") : "");
}

void LocalAttribution::SetGlobalParameter(const std::string& name, const std::string& value) {
    if (_faults->Works("SetGlobalParameter")) GlobalParameters[name] = value;
}

void LocalAttribution::TrackEvent(const std::string& token) {
    if (_faults->Works("TrackEvent")) _records->Write("attribution", token, Json::object(), GlobalParameters);
}

void LocalAttribution::TrackAdRevenue(const AttributedAdRevenue& revenue) {
    if (_faults->Works("TrackAdRevenue"))
        _records->Write("attribution", "ad_revenue", toJson(revenue), GlobalParameters);
}

void LocalPurchaseAnalytics::Start(PurchaseAnalyticsConfig config) {
    if (_faults->Works("StartPurchaseAnalytics")) Config = std::move(config);
}

void LocalPurchaseAnalytics::NeedStart() const {
    if (!Config) throw Error("The purchase analytics have not been started");
}

void LocalPurchaseAnalytics::SetUserProperty(const std::string& name, const std::string& value) {
    NeedStart();
    UserProperties[name] = value;
}

void LocalPurchaseAnalytics::SyncPurchases() {
    NeedStart();
    if (_faults->Works("SyncPurchases")) ++Syncs;
}

Task<HttpResponse> MakerServer::Serve(HttpRequest request) {
    if (!co_await _faults->Answers("GetDebugIds")) co_return Refusal(500);
    std::string problem;
    const Result<std::string> list = readFile(ContentFiles::find("backend/DebugIds", ".json", problem));
    if (!list || !request.url.ends_with("/Config/debugIDs.json")) co_return Refusal(404);
    co_return HttpResponse{.status = 200, .body = *list};
}
