#pragma once
#include <array>
#include <string>
#include <string_view>

// A version number with two to four parts. A missing part counts as less than 0, so 1.2 is older than 1.2.0.
class DottedVersion {
public:
    explicit DottedVersion(std::string_view text);  // throws if the text is not a valid version
    std::string ToString() const;
    friend auto operator<=>(const DottedVersion&, const DottedVersion&) = default;

private:
    std::array<int, 4> _numbers{-1, -1, -1, -1};
};
