#include "engine/content.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <memory>

#include "engine/log.h"

namespace fs = std::filesystem;

// ---- classes

static std::map<std::string_view, const ContentClass*>& classes() {
    static std::map<std::string_view, const ContentClass*> classes;
    return classes;
}

void ContentClass::enter() {
    classes()[name] = this;
    classes()[fullName] = this;
}

const ContentClass* ContentClass::find(std::string_view name) {
    const auto found = classes().find(name);
    return found == classes().end() ? nullptr : found->second;
}

std::vector<std::string> ContentClass::names() {
    std::vector<std::string> names;
    for (auto& [name, each] : classes()) names.emplace_back(name);
    return names;
}

const Type& ContentClass::type() const {
    if (!_described) {
        _type = describe();
        _described = true;
    }
    return _type;
}

const Type& describedFields(const Type& record) {
    if (!record.fields.empty() || !record.bases.empty()) return record;
    const ContentClass* content = ContentClass::find(record.name);
    return content ? content->type() : record;
}

Living* makeContent(const Json& json, FieldReader& reader) {
    const std::string& name = json["type"].asText();
    const ContentClass* content = ContentClass::find(name);
    if (!content || !content->make) {
        reader.error(json, name.empty() ? "expected an object with a \"type\""
                                        : format("there is no class '{}'{}", name, didYouMean(name, ContentClass::names())));
        return nullptr;
    }
    Living* object = content->make();
    reader.readFields(content->type(), content->fields(object), json);
    return object;
}

// ---- files

// The files of the folder by every address that leads to them.
struct Index {
    std::string folder;
    std::vector<std::string> paths;
    std::multimap<std::string, size_t, std::less<>> addresses;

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
        addresses.clear();
        std::error_code error;
        for (fs::recursive_directory_iterator file(folder, error), end; file != end; file.increment(error)) {
            if (file->is_regular_file(error)) paths.push_back(file->path().string());
        }
        std::sort(paths.begin(), paths.end());
        for (size_t i = 0; i < paths.size(); ++i) {
            std::string address = paths[i].substr(folder.size() + 1);
            while (true) {
                addresses.emplace(address, i);
                const size_t slash = address.find('/');
                if (slash == address.npos) break;
                address.erase(0, slash + 1);
            }
        }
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

std::string ContentFiles::find(std::string_view address, std::string_view ending, std::string& problem) {
    const Index& index = contentIndex();
    const std::string wanted = std::string(address).append(ending);
    const auto [begin, end] = index.addresses.equal_range(wanted);
    if (begin == end) {
        problem = format("there is no file '{}'", wanted);
        return "";
    }
    // The whole path is never ambiguous, even where it is the end of another.
    for (auto each = begin; each != end; ++each) {
        if (index.paths[each->second].size() == index.folder.size() + 1 + wanted.size()) return index.paths[each->second];
    }
    if (std::next(begin) != end) {
        problem = format("'{}' could be {} or {}", wanted, index.paths[begin->second].substr(index.folder.size() + 1),
                         index.paths[std::next(begin)->second].substr(index.folder.size() + 1));
        return "";
    }
    return index.paths[begin->second];
}

std::vector<std::string> ContentFiles::all(std::string_view ending) {
    std::vector<std::string> paths = contentIndex().paths;
    std::erase_if(paths, [&](const std::string& path) { return !path.ends_with(ending); });
    return paths;
}

static bool readText(const std::string& path, std::string& text) {
    std::ifstream file(path, std::ios::binary);
    text.assign(std::istreambuf_iterator<char>(file), {});
    return file.good() || file.eof();
}

// Json values name their file by a number; these are the names.
static std::vector<std::string>& fileNames() {
    static std::vector<std::string> names{""};
    return names;
}

std::string ContentFiles::nameOf(uint16_t file) { return fileNames()[file]; }

bool ContentFiles::readJson(std::string_view address, Json& json) {
    std::string problem, text;
    const std::string path = find(address, ".json", problem);
    if (path.empty()) {
        logError("content: {}", problem);
        return false;
    }
    const std::string name = path.substr(folder().size() + 1);
    if (!readText(path, text)) {
        logError("{} cannot be read", name);
        return false;
    }
    if (!Json::parse(text, json, problem)) {
        logError("{}: {}", name, problem);
        return false;
    }
    auto& names = fileNames();
    size_t number = std::find(names.begin(), names.end(), name) - names.begin();
    if (number == names.size() && number < UINT16_MAX) names.push_back(name);
    json.setFile(number < names.size() ? number : 0);
    return true;
}

bool contentExists(const Json& json, FieldReader& reader) {
    std::string problem = "expected the address of a file";
    if (json.isText() && !ContentFiles::find(json.asText(), ".json", problem).empty()) return true;
    reader.error(json, problem);
    return false;
}

// ---- assets

struct Assets {
    std::map<std::string, AssetPlace, std::less<>> places;
    ~Assets() {
        for (auto& [address, place] : places) {
            if (place.object) place.object->end();
        }
        for (auto& [address, place] : places) delete place.object;
    }
};
static PerGame<std::shared_ptr<Assets>> assets;

AssetPlace* AssetPlace::of(std::string_view address) {
    auto& all = assets.get();
    if (!all) all = std::make_shared<Assets>();
    const auto found = all->places.find(address);
    if (found != all->places.end()) return &found->second;
    return &all->places.emplace(address, AssetPlace{std::string(address)}).first->second;
}

AssetObject* AssetPlace::load() {
    if (loaded) return object;
    loaded = true;  // a broken file is reported once
    Json json;
    if (!ContentFiles::readJson(address, json)) return nullptr;
    FieldReader reader(address);
    Living* made = makeContent(json, reader);
    object = dynamic_cast<AssetObject*>(made);
    if (object) {
        object->_address = address;
    } else if (made) {
        reader.error(json, format("a {} is no asset", json["type"].asText()));
        delete made;
    }
    return object;
}
