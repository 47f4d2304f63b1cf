#include "ui/panels/UIPanelSettings.h"

#include <algorithm>

CONTENT(UIPanelSettings, PanelTemplates, StartupPanel, LoadPanelsOnDemand, LogInstantiationTimes)

bool UIPanelReference::HasTag(const std::vector<PanelTag>& anyOf) const {
    return std::ranges::find_first_of(tags, anyOf) != tags.end();
}

void UIPanelSettings::Loaded(const Json& json, FieldReader& reader) {
    PanelSet known;
    for (size_t i = 0; i < PanelTemplates.size(); ++i) {
        const PanelID id = PanelTemplates[i].panelID;
        const Json& place = json["PanelTemplates"][i];
        if (!id) reader.error(place, "a panel has no assigned panel id");
        if (id && known.Contains(id))
            reader.error(place, "Duplicate panel ids. " + id.ToString() + " is there already");
        known.Add(id);
    }
}
