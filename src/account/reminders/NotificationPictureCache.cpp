#include "account/reminders/NotificationPictureCache.h"

#include <set>

#include "account/reminders/NotificationSettings.h"
#include "core/GameVersion.h"
#include "core/config/ConfigService.h"
#include "core/util/NetworkCheck.h"
#include "core/util/SavePreferences.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/platform/options.h"
#include "engine/storage/files.h"
#include "engine/storage/http_task.h"
#include "engine/storage/preferences.h"
#include "events/api/LTESettings.h"

static constexpr const char* LastVersionKey = "pushnotif_lastgamever";

// Returns the local path for a downloaded image. Fails if the path would be outside the folder, because the image name
// may come from the network.
static Result<std::string> PlaceOfPicture(const std::string& folder, std::string_view picture) {
    return pathInside(folder, picture.substr(picture.rfind('/') + 1));
}

std::string NotificationPictureCache::Folder() const { return _options->data + "/Attachments"; }

Task<> NotificationPictureCache::PredownloadEmbeddedNotificationImages() {
    if (!co_await _networkCheck->CheckNetworkReachable(false)) co_return;
    const std::string version = format("v{} '{}'", GameVersion::VersionString(), GameVersion::Build);
    if (_preferences->getText(LastVersionKey) == version) co_return;
    if (const Result<> made = makeFolder(Folder()); !made) throw Error(made.error);

    std::set<std::string> pictures;
    for (const NotificationInfo& reminder : _configService->GetGlobalConfig<NotificationSettings>().AllNotifications) {
        for (const NotificationContent& look : reminder.SelectableContents) pictures.insert(look.ImageHttpUrl);
    }
    for (const LTESettings* event : _configService->GetAllDynamicConfig<LTESettings>())
        pictures.insert(NotificationSettings::GetLTEIcon(*event));
    pictures.erase("");

    std::vector<Task<>> downloads;
    for (const std::string& picture : pictures) {
        downloads.push_back(Download(picture));
        co_await nextFrame();  // spread the work over several frames, because local images are copied synchronously
    }
    for (Task<>& download : downloads) co_await download;
    _preferences->setText(LastVersionKey, version);
    SavePreferences(*_preferences);
}

// Returns the path of a local image. If "And-sorbet_preview.png" does not exist, for example, falls back to the image
// "sorbet_preview" from any content folder.
static std::string PlaceOnThisDisk(const std::string& file) {
    const std::string path = file.starts_with('/') ? file : ContentFiles::folder() + "/" + file;
    const size_t begin = path.rfind('-') + 1;
    const std::string preview =
        fileExists(path) ? "" : PathOfNotificationIcon(path.substr(begin, path.rfind('.') - begin));
    return preview.empty() ? path : preview;
}

Task<> NotificationPictureCache::Download(std::string picture) {
    const std::string address = _configService->GetGlobalConfig<NotificationSettings>().ImageBaseAddress + picture;
    const Result<std::string> path = PlaceOfPicture(Folder(), picture);
    if (!path) co_return logError("Notification Http URL [{}] could not be parsed. Path is not understood", address);

    constexpr std::string_view local = "file://";
    Result<std::string> bytes = std::string();
    if (address.starts_with(local)) {
        bytes = readFile(PlaceOnThisDisk(address.substr(local.size())));
    } else {
        HttpResponse answer = co_await fetch(*_http, {.url = address, .timeLimit = 60});
        bytes = answer.ok() ? Result<std::string>(std::move(answer.body)) : fail("{}", answer.error);
    }
    if (!bytes) co_return logError("Failed to download image: {}", bytes.error);
    if (const Result<> written = writeFile(*path, *bytes); !written)
        logWarning("Could not place Image at file Path [{}] because: {}", *path, written.error);
}

std::string NotificationPictureCache::AttachmentPath(std::string_view notificationId,
                                                     const std::string& picture) const {
    if (picture.empty()) return "";
    const Result<std::string> path = PlaceOfPicture(Folder(), picture);
    const std::string problem = !fileExists(Folder()) ? format("Path Directory [{}] could not be located", Folder())
                                : !path ? format("Name Of Attachment could not be parsed from Url [{}]", picture)
                                : !fileExists(*path) ? format("Image could not be found at Path [{}]", *path)
                                                     : "";
    if (!problem.empty()) {
        logInfo("Push Notification [{}] could not add Image Attachment because {}.", notificationId, problem);
        return "";
    }
    logInfo("Push Notification [{}] successfully added Image Attachment at Path [{}].", notificationId, *path);
    return *path;
}
