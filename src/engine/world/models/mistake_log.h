#pragma once
#include <set>
#include <string>
#include <string_view>

class Json;

// Logs the mistakes in model files. Each mistake is logged once, however often its text is read.
class MistakeLog {
public:
    void add(const Json& where, std::string_view text);

private:
    std::set<std::string> _logged;
};
