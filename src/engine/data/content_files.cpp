#include <algorithm>
#include <filesystem>
#include <map>
#include <memory>

#include "engine/base/log.h"
#include "engine/data/content.h"
#include "engine/storage/files.h"

namespace fs = std::filesystem;

static constexpr std::string_view widgetFolder = "widgets/";

static bool isPicture(std::string_view ending) { return ending == ".svg" || ending == ".png"; }

// Json values name their file by a number; these are the names.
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

// "./Land" is the file Land beside the one that says so.
static void nameWhole(Json& json, const std::string& folder) {
    if (json.isText()) {
        if (json.asText().starts_with("./")) {
            Json whole = folder + json.asText().substr(2);
            whole.setPlace(json);
            json = std::move(whole);
        }
    } else if (json.isList()) {
        for (Json& item : json.items()) nameWhole(item, folder);
    } else if (json.isObject()) {
        for (Json::Member& member : json.members()) nameWhole(member.value, folder);
    }
}

static bool readFileOf(const std::string& name, const std::string& path, Json& json, bool* gathers = nullptr) {
    const Result<std::string> text = readFile(path);
    if (!text) {
        logError("{}", text.error);
        return false;
    }
    if (gathers) *gathers = text->find("\"take\"") != text->npos;
    std::string problem;
    if (!Json::parse(*text, json, problem)) {
        logError("{}: {}", name, problem);
        return false;
    }
    if (text->find("\"./") != text->npos) nameWhole(json, name.substr(0, name.rfind('/') + 1));
    json.setFile(numberOf(name));
    return true;
}

static constexpr std::string_view partsEnding = "/Parts.json";

struct Index {
    struct Part {
        Json json;
        std::string from;  // the name of its Parts.json
    };
    std::string folder;
    std::map<std::string, std::string, std::less<>> paths;       // by the names below the folder
    std::map<std::string, Part, std::less<>> parts;              // the same names
    std::multimap<std::string, std::string, std::less<>> names;  // the same names, by the file's own

    Index() {
        std::error_code error;
        const fs::path program = fs::read_symlink("/proc/self/exe", error).parent_path();
        for (const fs::path& place : {program / "content", program / "../content", fs::path("content")}) {
            if (!fs::is_directory(place, error)) continue;
            open(fs::canonical(place, error).string());
            return;
        }
    }
    void open(std::string path) {
        folder = std::move(path);
        paths.clear();
        parts.clear();
        names.clear();
        std::error_code error;
        for (fs::recursive_directory_iterator file(folder, error), end; file != end; file.increment(error)) {
            const std::string found = file->path().string();
            const bool isNote = found.ends_with(".md");  // for designers
            if (file->is_regular_file(error) && !isNote) add(found.substr(folder.size() + 1), found);
        }
    }
    void add(const std::string& name, const std::string& path) {
        if (paths.insert_or_assign(name, path).second) names.emplace(nameIn(name), name);
        if (name.ends_with(partsEnding)) addParts(name, path);
    }
    void addParts(const std::string& name, const std::string& path) {
        removeParts(name);
        Json all;
        if (!readFileOf(name, path, all)) return;
        for (Json::Member& member : all.members()) {
            const std::string part = format("{}/{}.json", name.substr(0, name.rfind('/')), member.name);
            if (paths.contains(part)) {
                logError("{}:{}: there is another '{}'", name, member.value.line(), part);
                continue;
            }
            add(part, path);
            parts.emplace(part, Part{std::move(member.value), name});
        }
    }
    void removeParts(const std::string& name) {
        std::vector<std::string> gone;
        for (const auto& [part, held] : parts) {
            if (held.from == name) gone.push_back(part);
        }
        for (const std::string& part : gone) remove(part);
    }
    void remove(const std::string& name) {
        if (name.ends_with(partsEnding)) removeParts(name);
        parts.erase(name);
        paths.erase(name);
        const auto [begin, end] = names.equal_range(nameIn(name));
        names.erase(std::find_if(begin, end, [&](auto& each) { return each.second == name; }));
    }
    // The files whose path ends so, in the same order on every disk.
    std::vector<std::string> endingIn(std::string_view wanted) const {
        std::vector<std::string> found;
        const auto [begin, end] = names.equal_range(nameIn(wanted));
        for (auto each = begin; each != end; ++each) {
            if (("/" + each->second).ends_with(format("/{}", wanted))) found.push_back(each->second);
        }
        std::ranges::sort(found);
        return found;
    }
};
static PerGame<std::shared_ptr<Index>> openedIndex;
static Index& contentIndex() {
    auto& index = openedIndex.get();
    if (!index) index = std::make_shared<Index>();
    return *index;
}

std::string ContentFiles::folder() { return contentIndex().folder; }

void ContentFiles::useFolder(std::string path) {
    while (path.size() > 1 && path.back() == '/') path.pop_back();
    contentIndex().open(std::move(path));
}

void ContentFiles::addDownloaded(const std::string& name, const std::string& path) { contentIndex().add(name, path); }

void ContentFiles::removeDownloaded(const std::string& name) {
    Index& index = contentIndex();
    const std::string own = index.folder + "/" + name;
    const auto file = index.paths.find(name);
    if (file == index.paths.end() || file->second == own) return;
    if (fs::exists(own)) {
        index.add(name, own);
    } else {
        index.remove(name);
    }
}

std::string ContentFiles::find(std::string_view address, std::string_view ending, std::string& problem) {
    const std::string name = findName(address, ending, problem);
    return name.empty() ? "" : contentIndex().paths.find(name)->second;
}

std::string ContentFiles::findName(std::string_view address, std::string_view ending, std::string& problem) {
    const Index& index = contentIndex();
    const std::string wanted = std::string(address).append(ending);
    if (index.paths.contains(wanted)) return wanted;
    if (ending == ".json") {
        std::string widget = std::string(widgetFolder).append(wanted);
        if (index.paths.contains(widget)) return widget;
    }
    if (isPicture(ending) && address.find('/') == address.npos) return findByEnd(address, ending, problem);
    problem = format("there is no file '{}'", wanted);
    const char* before = "; did you mean '";
    const std::vector<std::string> others = index.endingIn(wanted);
    for (const std::string& other : others) {
        problem += before + other.substr(0, other.size() - ending.size());
        before = "' or '";
    }
    if (!others.empty()) problem += "'?";
    return "";
}

bool ContentFiles::isAddress(std::string_view address, std::string_view name) {
    if (name == address) return true;
    const size_t dot = name.rfind('.');
    const std::string_view ending = dot == name.npos ? "" : name.substr(dot);
    name.remove_suffix(ending.size());
    if (name == address || (isPicture(ending) && nameIn(name) == address)) return true;
    return name.starts_with(widgetFolder) && name.substr(widgetFolder.size()) == address;
}

std::string ContentFiles::findByEnd(std::string_view end, std::string_view ending, std::string& problem) {
    const std::string wanted = std::string(end).append(ending);
    if (contentIndex().paths.contains(wanted)) return wanted;
    const std::vector<std::string> found = contentIndex().endingIn(wanted);
    if (found.size() == 1) return found[0];
    problem = found.empty() ? format("there is no file '{}'", wanted)
                            : format("'{}' could be {} or {}", wanted, found[0], found[1]);
    return "";
}

std::vector<std::string> ContentFiles::addresses(std::string_view folder, std::string_view ending) {
    std::vector<std::string> addresses;
    for (auto& [name, path] : contentIndex().paths) {
        if (name.starts_with(folder) && name.ends_with(ending) && !name.ends_with(partsEnding))
            addresses.push_back(name.substr(0, name.size() - ending.size()));
    }
    return addresses;
}

std::string ContentFiles::nameOf(uint16_t file) { return fileNames()[file]; }

// The files that a pattern like "wumbles/*/Entries" means, by their "Number".
static std::vector<Json> filesLike(const std::string& pattern) {
    const size_t star = pattern.find('*');
    const std::string before = pattern.substr(0, star), after = pattern.substr(star + 1) + ".json";
    std::vector<Json> files;
    const auto& paths = contentIndex().paths;
    for (auto file = paths.lower_bound(before); file != paths.end() && file->first.starts_with(before); ++file) {
        const std::string& name = file->first;
        const size_t end = name.find('/', before.size());
        if (end == name.npos || name.substr(end) != after) continue;
        if (!ContentFiles::readJson(name.substr(0, name.rfind('.')), files.emplace_back())) files.pop_back();
    }
    const auto number = [](const Json& file) { return file["Number"].asInteger(); };
    std::sort(files.begin(), files.end(), [&](auto& a, auto& b) { return number(a) < number(b); });
    return files;
}

// {"every": "wumbles/*/Entries", "take": "Flyouts"} in a list stands for what those files have under that name: one
// element, or several in a list. "with" has fields that they share.
static void gather(Json& json) {
    if (json.isObject()) {
        for (Json::Member& member : json.members()) gather(member.value);
    }
    if (!json.isList()) return;
    std::vector<Json> all;
    for (Json& item : json.items()) {
        if (!item["every"].isText() || !item.find("take")) {
            gather(item);
            all.push_back(std::move(item));
            continue;
        }
        for (Json& file : filesLike(item["every"].asText())) {
            Json* found = file.find(item["take"].asText());
            if (!found) continue;
            const size_t first = all.size();
            if (found->isList())
                std::move(found->items().begin(), found->items().end(), std::back_inserter(all));
            else
                all.push_back(std::move(*found));
            for (size_t i = first; i < all.size(); ++i) {
                for (const Json::Member& shared : item["with"].members()) {
                    if (!all[i].find(shared.name)) all[i].set(shared.name, shared.value);
                }
            }
        }
    }
    json.items() = std::move(all);
}

bool ContentFiles::readJson(std::string_view address, Json& json) {
    std::string problem;
    const std::string name = findName(address, ".json", problem);
    if (name.empty()) {
        logError("content: {}", problem);
        return false;
    }
    const Index& index = contentIndex();
    bool gathers = false;
    if (const auto part = index.parts.find(name); part != index.parts.end())
        json = part->second.json;
    else if (!readFileOf(name, index.paths.find(name)->second, json, &gathers))
        return false;
    if (gathers) gather(json);
    return true;
}

bool contentExists(const Json& json, FieldReader& reader) {
    std::string problem = "expected the address of a file";
    if (json.isText()) {
        if (!ContentFiles::find(json.asText(), ".json", problem).empty()) return true;
        if (!problem.ends_with('?')) problem += didYouMean(json.asText(), ContentFiles::addresses());
    }
    reader.error(json, problem);
    return false;
}
