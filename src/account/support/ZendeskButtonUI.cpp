#include <algorithm>

#include "account/PageSettings.h"
#include "app/api/StartupProgress.h"
#include "backend/client/ServerService.h"
#include "backend/game/TollmarkPlayfabService.h"
#include "core/GameVersion.h"
#include "core/application/ErrorLogger.h"
#include "core/application/ZendeskContextRecorder.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/data/SaveData.h"
#include "core/text/DateText.h"
#include "core/util/OpenURL.h"
#include "engine/base/log.h"
#include "engine/scene/prefab.h"
#include "engine/storage/query.h"
#include "outside/DeviceInfo.h"
#include "presentation/assets/AddressableGroupDownloader.h"

namespace {
// Opens the support form in the browser, pre-filled with the device, the version and recent errors. Also sends an error
// report and a copy of the save to the backend, if it can be reached.
class ZendeskButtonUI : public Component {
public:
    void UI_Zendesk();

protected:
    std::string zendeskSource = "Default";  // the button's location in the UI, for the report

private:
    static constexpr size_t MostBreadcrumbs = 30;
    Json Report() const;
    std::string TicketAddress() const;

    Asset<PageSettings> _pages{PageSettings::Address};
    Inject<AddressableGroupDownloader> _groupDownloader;
    Inject<DeviceInfo> _device;
    Inject<ErrorLogger> _errorLogger;
    Inject<IPlayerDataService> _playerDataService;
    Inject<TollmarkPlayfabService> _playfabService;
};

void ZendeskButtonUI::UI_Zendesk() {
    try {
        _playfabService->SendTelemetry("zendesk_errors", Report());
        if (const SaveData* save = _playerDataService->GetSaveData()) {
            run(ServerService::Server().UserData.SaveAsync("Zendesk_SaveData", toJson(*save),
                                                           UserDataStorageType::UserData, "Zendesk"));
        }
    } catch (const std::exception& error) {
        logException(error);
    }
    OpenURL(TicketAddress());
}

Json ZendeskButtonUI::Report() const {
    const std::vector<ZendeskContext>& contexts = *ZendeskContextRecorder::Contexts;
    Json breadcrumbs = Json::list();
    for (size_t i = contexts.size() - std::min(contexts.size(), MostBreadcrumbs); i < contexts.size(); ++i) {
        Json crumb = Json::object();
        crumb.set("Message", contexts[i].Message);
        crumb.set("Time", ToExactTimeString(contexts[i].Time));
        breadcrumbs.add(crumb);
    }
    Json report = Json::object();
    report.set("ErrorData", toJson(_errorLogger->GetErrors(5)));
    report.set("ZendeskSource", zendeskSource);
    report.set("Breadcrumbs", breadcrumbs);
    report.set("DownloadProgress", _groupDownloader->DownloadProgressTotal());
    report.set("SplashIndex", *StartupProgress::CurrentLoadingStep);
    return report;
}

std::string ZendeskButtonUI::TicketAddress() const {
    std::string address = _pages->SupportForm;
    const auto fill = [&](const std::string& field, const std::string& value) {
        address += format("&tf_{}={}", field, urlEncode(value));
    };
    fill(_pages->VersionField, GameVersion::Number());
    fill(_pages->DeviceField, format("{} - {}", enumName(_device->Platform), _device->Model));
    fill(_pages->ErrorLogField, _errorLogger->GetCompressedJson());
    const std::string playerId = _playfabService->IsInitialized ? _playerDataService->GetPlayerId() : "";
    if (!playerId.empty()) fill(_pages->PlayerIdField, playerId);
    fill(_pages->RequestKindField, "Feedback");
    return address;
}
}  // namespace

CONTENT(ZendeskButtonUI, zendeskSource, ACTION(UI_Zendesk))
