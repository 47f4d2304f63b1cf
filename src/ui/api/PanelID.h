#pragma once
#include <vector>

#include "engine/data/fields.h"

// The name of a panel, or of a group of panels. It is as cheap to copy as a number, and callbacks can capture it. A
// blank text counts as no name.
class PanelName {
public:
    constexpr PanelName() = default;
    template <size_t length>
    constexpr PanelName(const char (&literal)[length]) : _text(literal) {}
    explicit PanelName(const std::string& text);

    constexpr explicit operator bool() const { return *_text; }
    friend bool operator==(PanelName a, PanelName b) { return std::string_view(a._text) == b._text; }
    std::string ToString() const { return *this ? _text : "<None>"; }

    Json toJson() const { return _text; }
    bool fromJson(const Json& json);

private:
    const char* _text = "";  // stays valid for as long as the program runs
};

// Names a screen or popup. Each part of the game lists its own panels in its api/ folder, in the namespace
// TollmarkPanelIds. content/settings/ui/UIPanelSettings.json lists all panels, and the prefab of each lies under its
// name in content/panels/.
struct PanelID : PanelName {
    using PanelName::PanelName;
};

// Names a group of panels.
struct PanelTag : PanelName {
    using PanelName::PanelName;
};

// A set of panels, in the order in which they were added.
class PanelSet : public std::vector<PanelID> {
public:
    using vector::vector;
    bool Contains(PanelID id) const;
    void Add(PanelID id);
    void Remove(PanelID id);
};
