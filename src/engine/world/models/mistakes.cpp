#include "engine/world/models/mistakes.h"

#include "engine/base/log.h"
#include "engine/data/content.h"

void Mistakes::add(const Json& where, std::string_view text) {
    std::string whole = format("{}: {}", ContentFiles::placeOf(where), text);
    if (_logged.insert(whole).second) logError("{}", whole);
}
