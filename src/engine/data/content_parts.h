#pragma once
#include <map>

#include "engine/data/json.h"

// How designers share out their JSON among files, so that one folder says all about one thing:
// - Parts.json stands for several files beside it, each under its name;
// - "./Land" is the file Land beside the one that says so;
// - {"from": "wumbles/*/Entries", "take": "Flyouts"} in a list stands for what those files have under "Flyouts": one
//   element each, or a list of several, in the order of the files' "Number". "with" has fields for those elements that
//   lack them. "from" may also name a single file.

inline constexpr std::string_view partsEnding = "/Parts.json";

// The parts that the Parts.json files hold.
class ContentParts {
public:
    // Reads a Parts.json, in place of an earlier one of this name, and returns the names of its parts.
    std::vector<std::string> read(const std::string& name, const std::string& path);
    std::vector<std::string> remove(const std::string& name);
    const Json* find(std::string_view part) const;
    const std::string* fileOf(std::string_view part) const;  // the name of its Parts.json; null if there is no part

private:
    struct Part {
        Json json;
        std::string from;  // the name of the Parts.json that holds the part
    };
    std::map<std::string, Part, std::less<>> _parts;
};

// Reads a file and makes the relative addresses in it whole. Returns false when the file cannot be read, and logs that.
bool readContentFile(const std::string& name, const std::string& path, Json& json);
// Adds the elements that lists take from other files.
void gatherLists(Json& json);
