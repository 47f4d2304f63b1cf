#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "localisation/LocLanguages.h"

class AddressableGroupDownloader;
class ContentDownloader;
class Preferences;
struct ProgramOptions;

// Sets the language at startup: the one from the command line, else the saved one, else the device's. Saves the
// device's language at the first start, and any later change. If a server provides new texts, loads them once they are
// downloaded.
class LocalisationService : public LivingObject {
public:
    LocalisationService();

private:
    void Remember(LocLanguages language);
    Task<> InitEssentials();

    LocLanguages _language;
    Inject<AddressableGroupDownloader> _groupDownloader;
    Inject<ContentDownloader> _content;
    Inject<Preferences> _preferences;
    Inject<ProgramOptions> _options;
};
