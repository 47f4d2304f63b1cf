#pragma once
#include <map>

#include "engine/base/scope.h"
#include "outside/analytics/EventLogFile.h"

class DeviceClock;

// Writes down what the stand-ins of the partners are told: a JSON line for each message, in one file of the folder
// "analytics". Without the player's consent nothing is written.
class PartnerMessageLog : public LivingObject {
public:
    static constexpr const char* File = "/analytics/partners.jsonl";  // in the data folder

    PartnerMessageLog();

    bool HasConsent = false;

    // `context` holds the values that go with every message to this partner.
    void Write(std::string_view partner, std::string_view name, Json parameters,
               const std::map<std::string, std::string>& context);
    void Erase() { _file.Erase(); }

private:
    Inject<DeviceClock> _clock;
    EventLogFile _file;
};
