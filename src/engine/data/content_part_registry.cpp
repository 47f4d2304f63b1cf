#include "engine/data/content_part_registry.h"

#include <algorithm>
#include <set>

#include "engine/base/log.h"
#include "engine/data/content.h"
#include "engine/storage/files.h"

// Returns the names of the files that have been read. Json::file() is an index into this list.
static std::vector<std::string>& fileNames() {
    static std::vector<std::string> names{""};
    return names;
}

static uint16_t numberOf(const std::string& name) {
    auto& names = fileNames();
    const size_t number = std::find(names.begin(), names.end(), name) - names.begin();
    if (number == names.size() && number < UINT16_MAX) names.push_back(name);
    return number < names.size() ? uint16_t(number) : 0;
}

std::string ContentFiles::nameOf(uint16_t file) { return fileNames()[file]; }
std::string ContentFiles::locationOf(const Json& json) { return format("{}:{}", nameOf(json.file()), json.line()); }

static void resolveRelativeAddresses(Json& json, const std::string& folder) {
    if (json.isText()) {
        if (json.asText().starts_with("./")) {
            Json absolute = folder + json.asText().substr(2);
            absolute.copyLocation(json);
            json = std::move(absolute);
        }
    } else if (json.isList()) {
        for (Json& item : json.items()) resolveRelativeAddresses(item, folder);
    } else if (json.isObject()) {
        for (Json::Member& member : json.members()) resolveRelativeAddresses(member.value, folder);
    }
}

bool readContentFile(const std::string& name, const std::string& path, Json& json) {
    const Result<std::string> text = readFile(path);
    if (!text) {
        logError("{}", text.error);
        return false;
    }
    std::string problem;
    if (!Json::parse(*text, json, problem)) {
        logError("{}: {}", name, problem);
        return false;
    }
    if (text->find("\"./") != text->npos) resolveRelativeAddresses(json, name.substr(0, name.rfind('/') + 1));
    json.setFile(numberOf(name));
    return true;
}

std::vector<std::string> ContentPartRegistry::read(const std::string& name, const std::string& path) {
    remove(name);
    std::vector<std::string> added;
    Json all;
    if (!readContentFile(name, path, all)) return added;
    for (Json::Member& member : all.members()) {
        added.push_back(format("{}/{}.json", name.substr(0, name.rfind('/')), member.name));
        _parts.insert_or_assign(added.back(), Part{std::move(member.value), name});
    }
    return added;
}

std::vector<std::string> ContentPartRegistry::remove(const std::string& name) {
    std::vector<std::string> gone;
    for (const auto& [part, held] : _parts) {
        if (held.from == name) gone.push_back(part);
    }
    for (const std::string& part : gone) _parts.erase(part);
    return gone;
}

const Json* ContentPartRegistry::find(std::string_view part) const {
    const auto found = _parts.find(part);
    return found == _parts.end() ? nullptr : &found->second.json;
}

const std::string* ContentPartRegistry::fileOf(std::string_view part) const {
    const auto found = _parts.find(part);
    return found == _parts.end() ? nullptr : &found->second.from;
}

// Reads all files that match a pattern like "wumbles/*/Entries". Returns them keyed by their "Number", which must be
// unique. A pattern without "*" is the address of a single file, which gets the key 0.
static std::map<int64_t, Json> filesLike(const std::string& pattern) {
    std::map<int64_t, Json> files;
    const size_t star = pattern.find('*');
    if (star == pattern.npos) {
        if (!ContentFiles::readRawJson(pattern, files[0])) files.clear();
        return files;
    }
    const std::string before = pattern.substr(0, star), after = pattern.substr(star + 1);
    for (const std::string& address : ContentFiles::addresses(before)) {
        const size_t end = address.find('/', before.size());
        Json file;
        if (end == address.npos || address.substr(end) != after || !ContentFiles::readRawJson(address, file)) continue;
        const std::string location = ContentFiles::locationOf(file);
        const int64_t number = file["Number"].asInteger();
        const auto [other, isNew] = files.try_emplace(number, std::move(file));
        if (isNew) continue;
        // Many lists include these files, so each error is logged only once.
        static PerGame<std::set<std::string>> logged;
        const std::string mistake =
            format("{} and {} both have the Number {}", ContentFiles::locationOf(other->second), location, number);
        if (logged->insert(mistake).second) logError("{}", mistake);
    }
    return files;
}

static void gather(Json& json, int depth);

static void take(const Json& from, std::vector<Json>& all, int depth) {
    for (auto& [number, file] : filesLike(from["from"].asText())) {
        Json* found = file.find(from["take"].asText());
        if (!found) continue;
        gather(*found, depth + 1);
        const size_t first = all.size();
        if (found->isList())
            std::move(found->items().begin(), found->items().end(), std::back_inserter(all));
        else
            all.push_back(std::move(*found));
        for (size_t i = first; i < all.size(); ++i) {
            for (const Json::Member& shared : from["with"].members()) {
                if (!all[i].find(shared.name)) all[i].set(shared.name, shared.value);
            }
        }
    }
}

static void gather(Json& json, int depth) {
    if (json.isObject()) {
        for (Json::Member& member : json.members()) gather(member.value, depth);
    }
    if (!json.isList()) return;
    std::vector<Json>& items = json.items();
    const auto isTaken = [](const Json& item) { return item["from"].isText() && item.find("take"); };
    if (std::ranges::none_of(items, isTaken)) {
        for (Json& item : items) gather(item, depth);
        return;
    }
    static constexpr int deepest = 3;
    if (depth == deepest) {
        logError("{}: it takes from itself", ContentFiles::locationOf(json));
        return items.clear();
    }
    std::vector<Json> all;
    for (Json& item : items) {
        if (isTaken(item)) {
            take(item, all, depth);
        } else {
            gather(item, depth);
            all.push_back(std::move(item));
        }
    }
    items = std::move(all);
}

void gatherLists(Json& json) { gather(json, 0); }
