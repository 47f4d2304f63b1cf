#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "localisation/LocLanguages.h"

class AddressableGroupDownloader;
class ContentDownloader;
class Preferences;
struct ProgramOptions;

// Starts the game in the player's language, at first that of the device, and remembers what the player chooses. When
// a server offers other texts than those that came with the game, it takes them over.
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
