#include "outside/partners/PartnerMessageLog.h"

#include <utility>

#include "engine/data/fields.h"
#include "engine/platform/options.h"
#include "outside/DeviceClock.h"

static constexpr uintmax_t largestLog = 1 << 20;  // bytes

PartnerMessageLog::PartnerMessageLog() : _file(Inject<ProgramOptions>()->data + File, largestLog) {}

void PartnerMessageLog::Write(std::string_view partner, std::string_view name, Json parameters,
                              const std::map<std::string, std::string>& context) {
    if (!HasConsent) return;
    Json line;
    line.set("partner", partner);
    line.set("ticks", _clock->UtcTicks());
    line.set("name", name);
    line.set("parameters", std::move(parameters));
    line.set("context", toJson(context));
    _file.Append(std::move(line));
    _file.Flush();  // messages are rare, and the program may end right after a crash report
}
