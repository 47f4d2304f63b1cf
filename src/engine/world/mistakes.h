#pragma once
#include <cstdint>
#include <set>
#include <string>
#include <string_view>
#include <vector>

class Json;

// What is wrong in model and scene files. Each mistake is logged once, however often the text is read.
class Mistakes {
public:
    // Reads a file so that its values know where they stand; null, and a line in the log, when it cannot be read.
    Json read(const std::string& path);
    void add(const Json& where, std::string_view text);

private:
    std::vector<std::string> _files;
    std::set<std::string> _logged;
};
