#include "outside/database/BackendContent.h"

#include "engine/base/log.h"
#include "engine/data/content.h"
#include "engine/storage/files.h"
#include "outside/OperatorOrderCheck.h"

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

const std::optional<OperatorOrders>& BackendContent::Orders() {
    Result<std::string> text{std::string()};
    if (fileExists(_ordersPath)) text = readFile(_ordersPath);
    if (!text) {
        logWarning("{}", text.error);
    } else if (_text != *text) {
        _text = *text;
        Read(*text);
    }
    return _orders;
}

void BackendContent::Read(const std::string& text) {
    OperatorOrders orders;
    Json json = Json::object();
    std::string problem;
    if (!text.empty() && !Json::parse(text, json, problem)) return logError("{}: {}", _ordersPath, problem);
    FieldReader reader(_ordersPath);
    reader.read(typeOf<OperatorOrders>(), &orders, json);
    std::vector<std::string> items;
    for (const CatalogItem& item : _catalog) items.push_back(item.ItemId);
    for (const Json& item : json["Inventory"].items())
        reader.checkName(item["ItemId"], "item", item["ItemId"].asText(), items);
    if (Check) Check->Check(json, reader);  // even after other errors, so that all are reported at once
    if (!reader.errors) _orders = std::move(orders);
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
    values.insert(_remoteConfig.begin(), _remoteConfig.end());  // keeps existing keys, so the orders take precedence
    return values;
}
