#include "outside/store/BackendContent.h"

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

OperatorOrders BackendContent::Orders() const {
    OperatorOrders orders;
    if (!fileExists(_ordersPath)) return orders;
    const Result<std::string> text = readFile(_ordersPath);
    if (text)
        fromJson(orders, *text, {_ordersPath});
    else
        logWarning("{}", text.error);
    return orders;
}

TextMap BackendContent::TitleData() const {
    const OperatorOrders orders = Orders();
    TextMap texts;
    for (const auto* data : {&_titleData, &orders.TitleData}) {
        for (const auto& [name, value] : *data) texts[name] = value.write();
    }
    return texts;
}

std::map<std::string, Json> BackendContent::RemoteConfig() const {
    std::map<std::string, Json> values = Orders().RemoteConfig;
    values.insert(_remoteConfig.begin(), _remoteConfig.end());  // where there is no order
    return values;
}
