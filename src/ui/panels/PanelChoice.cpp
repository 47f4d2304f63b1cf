#include "ui/panels/PanelChoice.h"

#include <algorithm>

#include "ui/panels/UIPanelSettings.h"

bool PanelChoice::Includes(const UIPanelReference& panel) const {
    return std::ranges::find(ids, panel.panelID) != ids.end() || panel.HasTag(tags);
}

std::string PanelChoice::ToString() const {
    std::string text;
    for (PanelID id : ids) text += (text.empty() ? "id: " : ", ") + id.ToString();
    for (PanelTag tag : tags) text += (text.empty() ? "tag: " : ", ") + tag.ToString();
    return text;
}
