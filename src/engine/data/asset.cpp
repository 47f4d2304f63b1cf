#include <map>

#include "engine/base/log.h"
#include "engine/base/one_per_game.h"
#include "engine/data/typed_pointer.h"

// Caches and owns the assets that the game has requested.
struct Assets {
    std::map<std::string, AssetEntry, std::less<>> entries;
    ~Assets() {
        for (auto& [address, entry] : entries) {
            if (entry.object) entry.object->end();
        }
        for (auto& [address, entry] : entries) delete entry.object;
    }
};

// Expands a short address to the full one: "RewardTile" to "widgets/RewardTile".
static std::string wholeAddress(std::string_view address) {
    constexpr std::string_view ending = ".json";
    std::string problem;
    const std::string name = ContentFiles::findName(address, ending, problem);
    return name.empty() ? std::string(address) : name.substr(0, name.size() - ending.size());
}

AssetEntry* AssetEntry::of(std::string_view name) {
    const std::string address = wholeAddress(name);
    auto& entries = onePerGame<Assets>().entries;
    const auto found = entries.find(address);
    if (found != entries.end()) return &found->second;
    return &entries.emplace(address, AssetEntry{address}).first->second;
}

static void fillGaps(Json& own, const Json& model) {
    for (const auto& [name, value] : model.members()) {
        Json* present = own.find(name);
        if (!present)
            own.set(name, value);
        else if (present->isObject())
            fillGaps(*present, value);
    }
}

// Reads an asset's file. Missing fields are taken from the file named in its "like" field, which may have a "like" of
// its own.
static bool readAsset(const std::string& address, Json& json, int followers = 0) {
    static constexpr int mostFollowers = 16;
    if (followers > mostFollowers) {
        logError("{}: it is like itself", address);
        return false;
    }
    if (!ContentFiles::readJson(address, json)) return false;
    if (!json.find("like")) return true;
    Json model;
    if (!readAsset(json["like"].asText(), model, followers + 1)) return false;
    json.remove("like");
    fillGaps(json, model);
    return true;
}

AssetObject* AssetEntry::load() {
    if (loaded) return object;
    loaded = true;  // set first, so that a broken file is reported only once
    Json json;
    if (!readAsset(address, json)) return nullptr;
    FieldReader reader(address);
    LivingObject* made = makeContent(json, reader);
    object = dynamic_cast<AssetObject*>(made);
    if (object) {
        object->_address = address;
        object->Loaded(json, reader);
    } else if (made) {
        reader.error(json, format("a {} is no asset", json["type"].asText()));
        delete made;
    }
    return object;
}

void assetChanged(AssetObject& asset) {
    Json json;  // read the file again, because Loaded() needs its JSON
    if (!readAsset(asset.address(), json)) return;
    FieldReader reader(asset.address());
    asset.Loaded(json, reader);
}
