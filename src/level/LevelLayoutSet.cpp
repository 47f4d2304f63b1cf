#include "level/LevelLayoutSet.h"

#include <algorithm>
#include <cctype>

CONTENT(LevelLayoutSet, levels)

int LevelLayoutSet::GetLevelIndexForId(std::string_view id) const {
    const auto sameLetter = [](unsigned char a, unsigned char b) { return std::tolower(a) == std::tolower(b); };
    for (size_t i = 0; i < levels.size(); ++i) {
        const std::string address = levels[i].address();
        const std::string_view name = std::string_view(address).substr(address.rfind('/') + 1);
        if (std::ranges::equal(name, id, sameLetter)) return int(i);
    }
    return -1;
}
