#pragma once
#include "engine/data/content.h"
#include "ui/api/PanelID.h"

// The settings of one panel. Its prefab is content/panels/<panelID>.json.
struct UIPanelReference {
    PanelID panelID;
    std::vector<PanelTag> tags;
    bool backKeyCloses = false;
    bool comesUnasked = false;  // whether the panel counts as unprompted if no player action opened it
    FIELDS(panelID, tags, backKeyCloses, comesUnasked)

    bool HasTag(const std::vector<PanelTag>& anyOf) const;
};

struct UIPanelSettings : AssetObject {
    std::vector<UIPanelReference> PanelTemplates;  // from back to front
    PanelID StartupPanel;
    bool LoadPanelsOnDemand = false;  // if false, all panels are created at startup
    bool LogInstantiationTimes = false;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
