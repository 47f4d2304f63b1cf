#pragma once
#include <map>

#include "engine/base/scope.h"
#include "engine/data/json.h"

class DeviceClock;
struct ProgramOptions;

// What the stand-ins of the partners are told: a JSON line each, in one file of the folder "analytics". Without the
// player's consent nothing is written.
class PartnerRecords : public Living {
public:
    static constexpr const char* File = "/analytics/partners.jsonl";  // in the data folder

    bool HasConsent = false;

    // `context` is what goes with everything that this partner hears.
    void Write(std::string_view partner, std::string_view name, Json parameters,
               const std::map<std::string, std::string>& context);
    void Erase();

private:
    Inject<ProgramOptions> _options;
    Inject<DeviceClock> _clock;
    bool _hasComplained = false;
};
