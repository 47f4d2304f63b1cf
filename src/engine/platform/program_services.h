#pragma once
#include "engine/base/scope.h"
#include "engine/platform/options.h"
#include "engine/sound/sound.h"
#include "engine/storage/content_downloader.h"
#include "engine/storage/preferences.h"

// The services that the engine offers to an application, and the scope that provides them while the program runs.
struct ProgramServices {
    ProgramServices(const ProgramOptions& options, HttpClient& http, SoundOutput output);

    ProgramOptions options;  // `data` is the folder in use, even if the command line named none
    Preferences preferences;
    ContentDownloader downloader;
    SoundSystem sound;
    Scope scope{"Program"};
};
