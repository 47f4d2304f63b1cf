#pragma once
#include <set>
#include <string>
#include <string_view>

class Json;

// Logs errors in model files. Each error is logged only once, however often it is found.
class MistakeLog {
public:
    void add(const Json& where, std::string_view text);

private:
    std::set<std::string> _logged;
};
