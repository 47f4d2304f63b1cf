#include "ui/panels/PanelSelector.h"

#include <algorithm>

#include "ui/panels/UIPanelSettings.h"

bool PanelSelector::Includes(const UIPanelReference& panel) const {
    return std::ranges::find(ids, panel.panelID) != ids.end() || panel.HasTag(tags);
}

std::string PanelSelector::ToString() const {
    std::string text;
    for (PanelID id : ids) text += (text.empty() ? "id: " : ", ") + id.ToString();
    for (PanelTag tag : tags) text += (text.empty() ? "tag: " : ", ") + tag.ToString();
    return text;
}
