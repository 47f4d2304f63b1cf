#include "engine/world/mistakes.h"

#include <fstream>
#include <iterator>

#include "engine/json.h"
#include "engine/log.h"

Json Mistakes::read(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    std::string text(std::istreambuf_iterator<char>(file), {}), error = "cannot be read";
    Json json;
    if (!file.good() || !Json::parse(text, json, error)) {
        logWarning("{}: {}", path, error);
        return {};
    }
    _files.push_back(path);
    json.setFile(uint16_t(_files.size()));
    return json;
}

void Mistakes::add(const Json& where, std::string_view text) {
    const std::string file = where.file() ? _files[where.file() - 1u] : "";
    std::string whole = format("{}:{}: {}", file, where.line(), text);
    if (_logged.insert(whole).second) logWarning("{}", whole);
}
