#include "engine/platform/program_services.h"

ProgramServices::ProgramServices(const ProgramOptions& told, HttpClient& http, SoundOutput output)
    : options(told),
      preferences(options.data + "/preferences.json"),
      groups(http, options.data + "/content"),
      sound(output) {
    groups.findLast();
    scope.existing(options);
    scope.existing(preferences);
    scope.existing(http);
    scope.existing(groups);
    scope.existing(sound);
    scope.build();
}
