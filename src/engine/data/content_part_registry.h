#pragma once
#include <map>

#include "engine/data/json.h"

// JSON can be split across files, to keep everything about one feature in one folder:
// - Parts.json combines several files of its folder: its member "Land" is treated as the file Land.json.
// - "./Land" refers to the file Land in the same folder.
// - {"from": "wumbles/*/Entries", "take": "Flyouts"} in a list is replaced by the "Flyouts" of all matching files, in
//   ascending order of their "Number". "Flyouts" may be a single element or a list, and "from" may name a single file.
//   The fields of an optional object "with" are defaults for these elements.

inline constexpr std::string_view partsEnding = "/Parts.json";

// Stores the parts of all Parts.json files.
class ContentPartRegistry {
public:
    // Reads a Parts.json, replacing one that was read earlier under the same name. Returns the names of its parts.
    std::vector<std::string> read(const std::string& name, const std::string& path);
    std::vector<std::string> remove(const std::string& name);
    const Json* find(std::string_view part) const;
    // Returns the name of the Parts.json that holds a part, or null if there is no such part.
    const std::string* fileOf(std::string_view part) const;

private:
    struct Part {
        Json json;
        std::string from;  // the name of the Parts.json that holds the part
    };
    std::map<std::string, Part, std::less<>> _parts;
};

// Reads a JSON file and makes the relative addresses in it absolute. Logs an error and returns false if that fails.
bool readContentFile(const std::string& name, const std::string& path, Json& json);
// Replaces each {"from": …, "take": …} in a list with the elements that it includes from other files.
void gatherLists(Json& json);
