#include "engine/world/models/mistake_log.h"

#include "engine/base/log.h"
#include "engine/data/content.h"

void MistakeLog::add(const Json& where, std::string_view text) {
    std::string whole = format("{}: {}", ContentFiles::locationOf(where), text);
    if (_logged.insert(whole).second) logError("{}", whole);
}
