#pragma once
#include <map>

#include "engine/data/json.h"

// Designers can share out JSON among files, so that one folder says all about one thing:
// - Parts.json holds several files of its folder, each as a member: "Land" stands for the file Land.json.
// - "./Land" means the file Land in the folder of the file that says so.
// - {"from": "wumbles/*/Entries", "take": "Flyouts"} in a list is replaced by what these files have under "Flyouts":
//   one element or a list of elements each, in the order of the files' "Number". "from" may also name a single file. If
//   there is an object "with", its fields are added to the elements that lack them.

inline constexpr std::string_view partsEnding = "/Parts.json";

// The parts that the Parts.json files hold.
class ContentPartRegistry {
public:
    // Reads a Parts.json, in place of an earlier one of this name, and returns the names of its parts.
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

// Reads a file and makes the relative addresses in it absolute. Returns false when the file cannot be read, and logs
// that.
bool readContentFile(const std::string& name, const std::string& path, Json& json);
// Adds the elements that lists take from other files.
void gatherLists(Json& json);
