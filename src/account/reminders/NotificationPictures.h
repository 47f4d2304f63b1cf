#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"

class ConfigService;
class HttpClient;
class NetworkCheck;
class Preferences;
struct ProgramOptions;

// The large pictures of reminders. Only files can be shown, so they are fetched into the data folder once for each
// version of the game.
class NotificationPictures : public Living {
public:
    ~NotificationPictures() override { end(); }

    Task<> PredownloadEmbeddedNotificationImages();
    std::string AttachmentPath(std::string_view notificationId, const std::string& picture) const;  // empty without one

private:
    Task<> Download(std::string picture);
    std::string Folder() const;

    Inject<ConfigService> _configService;
    Inject<HttpClient> _http;
    Inject<NetworkCheck> _networkCheck;
    Inject<Preferences> _preferences;
    Inject<ProgramOptions> _options;
};
