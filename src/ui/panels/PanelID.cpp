#include "ui/api/PanelID.h"

#include <algorithm>
#include <set>

PanelName::PanelName(const std::string& text) {
    static auto& names = *new std::set<std::string>;
    if (text.find_first_not_of(" \t\n") != text.npos) _text = names.insert(text).first->c_str();
}

bool PanelName::fromJson(const Json& json) {
    if (json.isText()) *this = PanelName(json.asText());
    return json.isText();
}

bool PanelSet::Contains(PanelID id) const { return std::ranges::find(*this, id) != end(); }

void PanelSet::Add(PanelID id) {
    if (!Contains(id)) push_back(id);
}

void PanelSet::Remove(PanelID id) { std::erase(*this, id); }
