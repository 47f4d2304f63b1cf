#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "localisation/LocLanguages.h"

class AddressableGroups;
class ContentGroups;
class Preferences;
struct ProgramOptions;

// Starts the game in the player's language, at first that of the device, and remembers what the player chooses. When
// a server offers other texts than those that came with the game, it takes them over.
class LocalisationService : public Living {
public:
    LocalisationService();

private:
    void Remember(LocLanguages language);
    Task<> InitEssentials();

    LocLanguages _language;
    Inject<AddressableGroups> _addressableGroups;
    Inject<ContentGroups> _content;
    Inject<Preferences> _preferences;
    Inject<ProgramOptions> _options;
};
