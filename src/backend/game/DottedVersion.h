#pragma once
#include <array>
#include <string>
#include <string_view>

// Two to four numbers. One that is missing counts as less than any, so 1.2 is older than 1.2.0.
class DottedVersion {
public:
    explicit DottedVersion(std::string_view text);  // throws when it is none
    std::string ToString() const;
    friend auto operator<=>(const DottedVersion&, const DottedVersion&) = default;

private:
    std::array<int, 4> _numbers{-1, -1, -1, -1};
};
