#pragma once
#include <vector>

#include "engine/data/fields.h"

// The name of a panel or panel group. It only stores a pointer, so it is cheap to copy, and callbacks can capture it. A
// blank string counts as no name.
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
    const char* _text = "";  // a literal, or a string that is never freed
};

// The ID of a screen, a popup or a tab of the HUD. Each module declares its IDs in its api/ folder, in the namespace
// TollmarkPanelIds. content/settings/ui/UIPanelSettings.json lists all screens and popups; their prefabs are
// content/panels/<ID>.json.
struct PanelID : PanelName {
    using PanelName::PanelName;
};

// A tag that several panels can share, to show or hide them together.
struct PanelTag : PanelName {
    using PanelName::PanelName;
};

// A set of panels, in insertion order.
class PanelSet : public std::vector<PanelID> {
public:
    using vector::vector;
    bool Contains(PanelID id) const;
    void Add(PanelID id);
    void Remove(PanelID id);
};
