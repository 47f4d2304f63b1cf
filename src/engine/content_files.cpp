#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <memory>

#include "engine/content.h"
#include "engine/log.h"

namespace fs = std::filesystem;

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
