// Looks up localised texts by the hash of their key. Stored data and servers refer to some texts by hash only.
//     build/textkey 0x831EBBA5            prints the text whose key has this hash
//     build/textkey 0x831EBBA5 Gem_Price  finds a key with this hash: Gem_Price_ and seven characters
#include <algorithm>
#include <cctype>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <string>
#include <vector>

#include "core/text/LocID.h"
#include "engine/data/content.h"

static bool show(LocID id) {
    for (const std::string& address : ContentFiles::addresses("", ".csv")) {
        std::ifstream table(ContentFiles::folder() + "/" + address + ".csv");
        for (std::string line; std::getline(table, line);) {
            if (LocID(line.substr(0, line.find('\t'))) == id)
                return std::printf("%s.csv: %s\n", address.c_str(), line.c_str()) >= 0;
        }
    }
    std::fputs("There is no such text.\n", stderr);
    return false;
}

// A key's hash is `even + factor * odd`, where `even` is a hash of the characters at even positions, and `odd` one of
// the characters at odd positions. So the possible endings are generated separately for each half, and then matched.
struct Letters {
    uint32_t sum;
    std::string text;
};

static std::vector<Letters> addLetters(uint32_t sum, int count) {
    static constexpr std::string_view letters = "abcdefghijklmnopqrstuvwxyz0123456789";
    std::vector<Letters> all{{sum, ""}};
    for (; count > 0; --count) {
        std::vector<Letters> longer;
        for (const Letters& each : all) {
            for (char letter : letters) longer.push_back({each.sum * 33 ^ letter, each.text + letter});
        }
        all = std::move(longer);
    }
    return all;
}

static std::string findKey(LocID id, const std::string& name) {
    static constexpr uint32_t factor = 1566083941;
    uint32_t sums[] = {5381, 5381};
    for (size_t i = 0; i < name.size(); ++i) sums[i % 2] = sums[i % 2] * 33 ^ name[i];
    const bool odd = name.size() % 2;  // whether the first new character is at an odd position

    std::vector<Letters> evens = addLetters(sums[0], odd ? 3 : 4);
    std::ranges::sort(evens, {}, &Letters::sum);
    std::string best;
    const auto digits = [](const std::string& text) { return std::ranges::count_if(text, ::isdigit); };
    for (const Letters& odds : addLetters(sums[1], odd ? 4 : 3)) {
        const uint32_t wanted = uint32_t(id.locId) - odds.sum * factor;
        const auto even = std::ranges::lower_bound(evens, wanted, {}, &Letters::sum);
        if (even == evens.end() || even->sum != wanted) continue;
        std::string key = name;
        for (int i = 0; i < 7; ++i) key += (i % 2 == odd ? even->text : odds.text)[i / 2];
        if (best.empty() || digits(key) < digits(best)) best = key;
    }
    return best;
}

int main(int count, char** arguments) {
    if (count < 2 || count > 3) {
        std::fputs("usage: textkey NUMBER [NAME]\n", stderr);
        return 2;
    }
    Game game;
    const LocID id = int32_t(std::strtoll(arguments[1], nullptr, 0));
    if (count == 2) return show(id) ? 0 : 1;
    const std::string key = findKey(id, std::string(arguments[2]) + "_");
    std::puts(key.c_str());
    return LocID(key) == id ? 0 : 1;
}
