#pragma once
#include "core/application/DeepLink.h"
#include "engine/base/scope.h"

class ConfigService;
struct LinkOpened;
struct ProgramOptions;

// Opens deep links such as tollmark://screen.event/source.mail, which consist of key.value pairs. DeepLinkSettings
// defines what each link opens.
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
