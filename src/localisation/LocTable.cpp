#include "localisation/LocTable.h"

#include <sstream>

#include "engine/canvas/texts.h"
#include "engine/content.h"
#include "engine/log.h"
#include "engine/storage/files.h"

LocTable::LocTable() {
    std::string problem;
    const Result<std::string> file = readFile(ContentFiles::find("localisation/Loc_Strings", ".csv", problem));
    if (!file) logError("{}", file.error);
    std::istringstream lines(*file);
    for (std::string key, text; std::getline(lines, key, '\t') && std::getline(lines, text);) {
        for (size_t at; (at = text.find("\\n")) != text.npos;) text.replace(at, 2, "\n");
        _texts[key] = text;
    }
    Texts::current().find = callback([this](std::string_view key, std::string& text) {
        if (const auto found = _texts.find(key); found != _texts.end()) text = found->second;
    });
}
