#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"

class ConfigService;
class HttpClient;
class NetworkCheck;
class Preferences;
struct ProgramOptions;

// Fetches the large pictures of reminders into the data folder, once for each version of the game. Reminders can only
// show pictures that are files.
class NotificationPictureCache : public LivingObject {
public:
    ~NotificationPictureCache() override { end(); }

    Task<> PredownloadEmbeddedNotificationImages();
    // Returns an empty path when there is no such picture in the folder.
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
