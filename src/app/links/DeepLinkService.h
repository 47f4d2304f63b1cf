#pragma once
#include "core/application/DeepLink.h"
#include "engine/base/scope.h"

class ConfigService;
struct LinkOpened;
struct ProgramOptions;

// Opens links into the game, such as tollmark://screen.event/source.mail: keys and values between slashes.
// DeepLinkSettings says what the links lead to.
class DeepLinkService : public LivingObject {
public:
    DeepLinkService();
    static DeepLinkKeys GetKeys(std::string_view link);

private:
    void CheckDeepLink(const DeepLinkCheckEvent& message);
    void DeepLinkActivated(const LinkOpened& opened);

    Inject<Scope> _scope;
    Inject<ConfigService> _configService;
    Inject<ProgramOptions> _options;
};
