#include "analytics/reported.h"

#include <fstream>

#include "engine/storage/files.h"
#include "outside/analytics/LocalAnalytics.h"
#include "outside/partners/PartnerMessageLog.h"

std::string Reported::keys() const {
    std::string keys;
    for (const auto& [key, value] : parameters.members()) keys += (keys.empty() ? "" : " ") + key;
    return keys;
}

std::vector<Reported> reported(Driver& game, std::string_view onlyName) {
    if (game.isRunning()) game.service<IAnalytics>().Flush();
    std::vector<Reported> events;
    std::ifstream file(game.dataFolder() + LocalAnalytics::File);
    for (std::string text, problem; std::getline(file, text);) {
        Json line;
        if (!Json::parse(text, line, problem)) game.fail(problem);
        if (!onlyName.empty() && line["name"].asText() != onlyName) continue;
        for (auto& [key, value] : line.find("parameters")->members()) {
            if (value.isObject() || value.isList()) game.fail(key + " is neither a number nor a text");
            Json nested;
            if (Json::parse(value.asText(), nested, problem) && (nested.isObject() || nested.isList())) value = nested;
        }
        events.push_back({line["name"].asText(), line["parameters"]});
    }
    return events;
}

std::string toldToPartners(const Driver& game) {
    const Result<std::string> text = readFile(game.dataFolder() + PartnerMessageLog::File);
    return text ? *text : "";
}
