#pragma once
#include "engine/base/scope.h"
#include "engine/platform/options.h"
#include "engine/sound/sound.h"
#include "engine/storage/content_groups.h"
#include "engine/storage/preferences.h"

// All that a program offers to be injected, and the scope that has it as long as the program runs.
struct ProgramServices {
    ProgramServices(const ProgramOptions& options, HttpClient& http, SoundOutput output);

    ProgramOptions options;  // with its data folder
    Preferences preferences;
    ContentGroups groups;
    SoundSystem sound;
    Scope scope{"Program"};
};
