#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/format.h"

// The selected position in a list that testers browse. The list is fetched again for each use, so it may change.
//
//     ListCursor<Card> _cards{[this] { return _settings.Cards; }, [](const Card& card) { return card.Id; }};
//     if (const auto card = _cards.Selected()) …
template <class T>
class ListCursor {
public:
    ListCursor(std::function<std::vector<T>()> list, std::function<std::string(const T&)> name)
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
    void Step(int direction) { Select(Index() + direction); }  // wraps around

private:
    static int Wrapped(int index, size_t count) { return count ? (index % int(count) + int(count)) % int(count) : 0; }

    std::function<std::vector<T>()> _list;
    std::function<std::string(const T&)> _name;
    int _index = 0;
};
