#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"

class ConfigService;
class HttpClient;
class NetworkCheck;
class Preferences;
struct ProgramOptions;

// Downloads the large images of notifications into the data folder, once per game version. Notifications can only show
// images from local files.
class NotificationPictureCache : public LivingObject {
public:
    ~NotificationPictureCache() override { end(); }

    Task<> PredownloadEmbeddedNotificationImages();
    // Returns the path of a downloaded image, or an empty string if it is not in the folder.
    std::string AttachmentPath(std::string_view notificationId, const std::string& picture) const;

private:
    Task<> Download(std::string picture);
    std::string Folder() const;

    Inject<ConfigService> _configService;
    Inject<HttpClient> _http;
    Inject<NetworkCheck> _networkCheck;
    Inject<Preferences> _preferences;
    Inject<ProgramOptions> _options;
};
