#include "engine/platform/program_services.h"

ProgramServices::ProgramServices(const ProgramOptions& told, HttpClient& http, SoundOutput output)
    : options(told),
      preferences(options.data + "/preferences.json"),
      downloader(http, options.data + "/content"),
      sound(output) {
    downloader.findEarlierDownloads();
    scope.existing(options);
    scope.existing(preferences);
    scope.existing(http);
    scope.existing(downloader);
    scope.existing(sound);
    scope.build();
}
