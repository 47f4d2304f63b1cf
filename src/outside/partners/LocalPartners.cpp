#include "outside/partners/LocalPartners.h"

#include "engine/base/error.h"
#include "engine/data/content.h"
#include "engine/storage/ciphers.h"
#include "engine/storage/files.h"
#include "outside/DeviceId.h"
#include "outside/SimulatedFaults.h"
#include "outside/partners/PartnerMessageLog.h"

// Returns a persistent ID of this device for `purpose`, such as "advertising". It is a hash, so that it does not reveal
// the real device ID, with which anyone could log in as the player.
static std::string madeUpId(const DeviceId& device, const char* purpose) {
    std::string id;
    for (const char byte : sha256(purpose + device.Text()).substr(0, 16)) id += format("{:02x}", int(uint8_t(byte)));
    return id;
}

Task<> LocalTrackingIds::Initialise(std::string environment) {
    if (!co_await _faults->Answers("Initialise")) throw Error("There is no environment '{}'", environment);
}

std::string LocalTrackingIds::AnalyticsUserId() const {
    return ExternalUserId.empty() ? madeUpId(*_deviceId, "analytics") : ExternalUserId;
}

std::string LocalTrackingIds::AdvertisingId() const {
    if (!_faults->Works("AdvertisingId")) throw Error("The device gives none");
    return madeUpId(*_deviceId, "advertising");
}

Task<DependencyStatus> LocalPartnerAnalytics::CheckAndFixDependencies() {
    const bool isAvailable = co_await _faults->Answers("CheckAndFixDependencies");
    co_return isAvailable ? DependencyStatus::Available : DependencyStatus::UnavailableOther;
}

void LocalPartnerAnalytics::SetConsent(bool isGranted) {
    _log->HasConsent = false;  // revoked first, so that a refusal takes effect even if the call fails
    if (_faults->Works("SetConsent")) _log->HasConsent = isGranted;
}

void LocalPartnerAnalytics::ResetAnalyticsData() {
    if (!_faults->Works("ResetAnalyticsData")) return;
    UserProperties.clear();
    _log->Erase();
}

void LocalPartnerAnalytics::LogEvent(const std::string& name, Json parameters) {
    if (_faults->Works("LogEvent")) _log->Write("collector", name, std::move(parameters), UserProperties);
}

void LocalPartnerAnalytics::SetUserProperty(const std::string& name, const std::string& value) {
    if (_faults->Works("SetUserProperty")) UserProperties[name] = value;
}

void LocalAttribution::Start(AttributionConfig config) {
    if (_faults->Works("StartAttribution") && !config.AppToken.empty()) run(Attribute(std::move(config)));
}

Task<> LocalAttribution::Attribute(AttributionConfig config) {
    co_await nextFrame();
    _isStarted = true;
    config.OnAttributionChanged(ReportedAttribution);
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
    if (_faults->Works("TrackEvent")) _log->Write("attribution", token, Json::object(), GlobalParameters);
}

void LocalAttribution::TrackAdRevenue(const AttributedAdRevenue& revenue) {
    if (_faults->Works("TrackAdRevenue")) _log->Write("attribution", "ad_revenue", toJson(revenue), GlobalParameters);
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

Task<HttpResponse> TesterListServer::Serve(HttpRequest request) {
    if (!co_await _faults->Answers("GetDebugIds")) co_return Refusal(500);
    std::string problem;
    const Result<std::string> list = readFile(ContentFiles::find("backend/DebugIds", ".json", problem));
    if (!list || !request.url.ends_with("/Config/debugIDs.json")) co_return Refusal(404);
    co_return HttpResponse{.status = 200, .body = *list};
}
