#pragma once
#include "engine/scope.h"
#include "localisation/LocLanguages.h"

class Preferences;
struct ProgramOptions;

// Starts the game in the player's language, at first that of the device, and remembers what the player chooses.
class LocalisationService : public Living {
public:
    LocalisationService();

private:
    void Remember(LocLanguages language);

    LocLanguages _language;
    Inject<Preferences> _preferences;
    Inject<ProgramOptions> _options;
};
