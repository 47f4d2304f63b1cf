#pragma once
#include "engine/base/error.h"
#include "engine/data/json.h"
#include "engine/storage/files.h"

// Writes an operator's orders for the local backend, such as remote config or gifts, into a data folder. See
// content/backend/orders.example.json for the format.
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
