#pragma once
#include <string_view>
#include <vector>

class Json;

// A table with a number for each level. Content files list the numbers; overrides may come as spreadsheets give them,
// one a line, where a line that is no number is logged and counts as the one before it.
class NumberLines {
public:
    NumberLines() = default;
    explicit NumberLines(std::string_view text);
    bool Has(int index) const { return index >= 0 && size_t(index) < _numbers.size(); }
    double operator[](int index) const { return _numbers[index]; }
    double Last() const { return _numbers.empty() ? 0 : _numbers.back(); }
    int Count() const { return int(_numbers.size()); }

    Json toJson() const;
    bool fromJson(const Json& json);

private:
    std::vector<double> _numbers;
};
