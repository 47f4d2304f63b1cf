#pragma once
#include "engine/base/error.h"
#include "engine/data/json.h"
#include "engine/storage/files.h"

// Plays the operator of the local backend in a data folder; content/backend/orders.example.json shows what it can say.
inline void giveOrders(const std::string& dataFolder, std::string_view orders) {
    Result<> written = makeFolder(dataFolder + "/backend");
    if (written) written = writeFile(dataFolder + "/backend/orders.json", orders);
    if (!written) throw Error(written.error);
}

inline Json jsonOf(std::string_view text) {
    Json json;
    std::string problem;
    if (!Json::parse(text, json, problem)) throw Error("{} in {}", problem, text);
    return json;
}
