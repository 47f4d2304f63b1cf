#pragma once
#include <algorithm>
#include <cctype>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/format.h"

inline bool ContainsIgnoringCase(std::string_view text, std::string_view part) {
    const auto same = [](unsigned char a, unsigned char b) { return std::tolower(a) == std::tolower(b); };
    return part.empty() || !std::ranges::search(text, part, same).empty();
}

// A place in a list that testers leaf through. The list is asked for at each use, so it may change meanwhile.
//
//     Browser<Card> _cards{[this] { return _settings.Cards; }, [](const Card& card) { return card.Id; }};
//     if (const auto card = _cards.Selected()) …
template <class T>
class Browser {
public:
    Browser(std::function<std::vector<T>()> list, std::function<std::string(const T&)> name)
        : _list(std::move(list)), _name(std::move(name)) {}

    std::vector<T> All() const { return _list(); }
    int Index() const { return Wrapped(_index, All().size()); }
    std::optional<T> Selected() const {
        std::vector<T> all = All();
        if (all.empty()) return {};
        return std::move(all[size_t(Wrapped(_index, all.size()))]);
    }
    std::string SelectedName(std::string whenEmpty = "None") const {
        const std::optional<T> selected = Selected();
        return selected ? _name(*selected) : whenEmpty;
    }
    std::string Numbered() const {  // "2 / 14__Name"
        const size_t count = All().size();
        return count ? format("{} / {}__{}", Index() + 1, count, SelectedName()) : "Found no Items Matching";
    }

    void Select(int index) { _index = Wrapped(index, All().size()); }
    void Step(int direction) { Select(Index() + direction); }  // round both ends

    // Selects the first that fits. False when none does; the place stays then.
    template <class Fits>
    bool SelectIf(Fits fits) {
        const std::vector<T> all = All();
        const auto found = std::ranges::find_if(all, fits);
        if (found != all.end()) _index = int(found - all.begin());
        return found != all.end();
    }
    bool Search(const std::string& part) {  // of its name, in any case
        return SelectIf([&](const T& each) { return ContainsIgnoringCase(_name(each), part); });
    }

private:
    static int Wrapped(int index, size_t count) { return count ? (index % int(count) + int(count)) % int(count) : 0; }

    std::function<std::vector<T>()> _list;
    std::function<std::string(const T&)> _name;
    int _index = 0;
};
