#include <algorithm>
#include <filesystem>
#include <map>

#include "engine/base/log.h"
#include "engine/base/one_per_game.h"
#include "engine/data/content.h"
#include "engine/data/content_part_registry.h"

namespace fs = std::filesystem;

static constexpr std::string_view widgetFolder = "widgets/";

static bool isPicture(std::string_view ending) { return ending == ".svg" || ending == ".png"; }

struct Index {
    std::string folder;
    std::map<std::string, std::string, std::less<>> paths;       // relative path -> full path
    std::multimap<std::string, std::string, std::less<>> names;  // file name -> relative paths
    // The parts in Parts.json files. `paths` maps a part to its Parts.json, unless a separate file overrides the part.
    ContentPartRegistry parts;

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
        names.clear();
        parts = {};
        std::error_code error;
        std::vector<std::string> shared;
        for (fs::recursive_directory_iterator file(folder, error), end; file != end; file.increment(error)) {
            const std::string found = file->path().string();
            const bool isNote = found.ends_with(".md");  // a note for designers
            if (!file->is_regular_file(error) || isNote) continue;
            const std::string name = found.substr(folder.size() + 1);
            enter(name, found);
            if (name.ends_with(partsEnding)) shared.push_back(name);
        }
        for (const std::string& name : shared) addParts(name, folder + "/" + name);
    }
    void add(const std::string& name, const std::string& path) {
        enter(name, path);
        if (name.ends_with(partsEnding)) addParts(name, path);
    }
    void remove(const std::string& name) {
        if (name.ends_with(partsEnding)) removeParts(name);
        leave(name);
        // If the removed file overrode a part of the same name, restore that part.
        if (const std::string* from = parts.fileOf(name)) enter(name, paths.find(*from)->second);
    }
    void enter(const std::string& name, const std::string& path) {
        if (paths.insert_or_assign(name, path).second) names.emplace(nameIn(name), name);
    }
    void leave(const std::string& name) {
        paths.erase(name);
        const auto [begin, end] = names.equal_range(nameIn(name));
        names.erase(std::find_if(begin, end, [&](auto& each) { return each.second == name; }));
    }
    void addParts(const std::string& name, const std::string& path) {
        removeParts(name);
        for (const std::string& part : parts.read(name, path)) {
            const auto own = paths.find(part);
            if (own == paths.end())
                enter(part, path);
            else
                logError("{}: there is a file {} too, which counts", ContentFiles::locationOf(*parts.find(part)), part);
        }
    }
    void removeParts(const std::string& name) {
        for (const std::string& part : parts.remove(name)) {
            if (isPart(part)) leave(part);
        }
    }
    bool isPart(const std::string& name) const {
        return !name.ends_with(partsEnding) && paths.find(name)->second.ends_with(partsEnding);
    }
    // Returns the names of the files whose path ends with `wanted`, sorted.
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
static Index& contentIndex() { return onePerGame<Index>(); }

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

bool ContentFiles::readRawJson(std::string_view address, Json& json) {
    std::string problem;
    const std::string name = findName(address, ".json", problem);
    if (name.empty()) {
        logError("content: {}", problem);
        return false;
    }
    const Index& index = contentIndex();
    if (!index.isPart(name)) return readContentFile(name, index.paths.find(name)->second, json);
    json = *index.parts.find(name);
    return true;
}

bool ContentFiles::readJson(std::string_view address, Json& json) {
    if (!readRawJson(address, json)) return false;
    gatherLists(json);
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
