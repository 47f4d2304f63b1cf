#pragma once
#include <map>

#include "engine/base/scope.h"
#include "outside/analytics/EventLogFile.h"

class DeviceClock;

// Logs the messages that the game sends to partners (third-party services), as JSON lines in one file. Without the
// player's consent, nothing is written.
class PartnerMessageLog : public LivingObject {
public:
    static constexpr const char* File = "/analytics/partners.jsonl";  // in the data folder

    PartnerMessageLog();

    bool HasConsent = false;

    // `context` contains the values that are sent with every message to this partner, such as user properties.
    void Write(std::string_view partner, std::string_view name, Json parameters,
               const std::map<std::string, std::string>& context);
    void Erase() { _file.Erase(); }

private:
    Inject<DeviceClock> _clock;
    EventLogFile _file;
};
