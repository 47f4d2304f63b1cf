#include "outside/database/BackendContent.h"

#include "engine/base/log.h"
#include "engine/data/content.h"
#include "engine/storage/files.h"

template <class T>
static void readContent(T& value, const char* address) {
    Json json;
    if (ContentFiles::readJson(address, json)) fromJson(value, json, {address});
}

BackendContent::BackendContent(std::string ordersPath) : _ordersPath(std::move(ordersPath)) {
    readContent(_titleData, "backend/TitleData");
    readContent(_remoteConfig, "backend/RemoteConfig");
    readContent(_catalog, "backend/Catalog");
}

// Without a number there, no player could start.
static bool hasUsableVersion(const OperatorOrders& orders, const std::string& path) {
    const auto version = orders.RemoteConfig.find("RemoteVersion");
    if (version == orders.RemoteConfig.end() || version->second.isNumber()) return true;
    Json number;
    std::string problem;
    if (Json::parse(version->second.asText(), number, problem) && number.isNumber()) return true;
    FieldReader(path).error(version->second, "the RemoteVersion is no number");
    return false;
}

const std::optional<OperatorOrders>& BackendContent::Orders() {
    OperatorOrders orders;
    if (fileExists(_ordersPath)) {
        const Result<std::string> text = readFile(_ordersPath);
        if (!text) logWarning("{}", text.error);
        if (!text || !fromJson(orders, *text, {_ordersPath}) || !hasUsableVersion(orders, _ordersPath)) return _orders;
    }
    return _orders = std::move(orders);
}

TextMap BackendContent::TitleData() {
    TextMap texts;
    for (const auto& [name, value] : _titleData) texts[name] = value.write();
    if (const auto& orders = Orders()) {
        for (const auto& [name, value] : orders->TitleData) texts[name] = value.write();
    }
    return texts;
}

std::map<std::string, Json> BackendContent::RemoteConfig() {
    std::map<std::string, Json> values;
    if (const auto& orders = Orders()) values = orders->RemoteConfig;
    values.insert(_remoteConfig.begin(), _remoteConfig.end());  // where there is no order
    return values;
}
