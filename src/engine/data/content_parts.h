#pragma once
#include <map>

#include "engine/data/json.h"

// How designers share out their JSON among files, so that one folder says all about one thing:
// - Parts.json stands for several files beside it, each under its name;
// - "./Land" is the file Land beside the one that says so;
// - {"from": "wumbles/*/Entries", "take": "Flyouts"} in a list stands for what those files have under that name: one
//   element, or several in a list, in the order of their "Number". "with" has fields that they share. "from" may also
//   name a single file.

inline constexpr std::string_view partsEnding = "/Parts.json";

// What the Parts.json files stand for.
class ContentParts {
public:
    // Reads a Parts.json, in place of an earlier one of this name, and gives the names of its parts.
    std::vector<std::string> read(const std::string& name, const std::string& path);
    std::vector<std::string> remove(const std::string& name);
    const Json* find(std::string_view part) const;
    const std::string* fileOf(std::string_view part) const;  // the name of its Parts.json; null if it is no part

private:
    struct Part {
        Json json;
        std::string from;  // the name of its Parts.json
    };
    std::map<std::string, Part, std::less<>> _parts;
};

// Reads a file with its addresses made whole; false when that is not possible, which was logged then.
bool readContentFile(const std::string& name, const std::string& path, Json& json);
// Fills in what lists take from other files.
void gatherLists(Json& json);
