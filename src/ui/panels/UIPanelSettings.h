#pragma once
#include "engine/data/content.h"
#include "ui/api/PanelID.h"

// One panel of the game. Its prefab lies under its name in content/panels/.
struct UIPanelReference {
    PanelID panelID;
    std::vector<PanelTag> tags;
    bool backKeyCloses = false;
    bool comesUnasked = false;  // whether the panel counts as unasked unless a touch has opened it
    FIELDS(panelID, tags, backKeyCloses, comesUnasked)

    bool HasTag(const std::vector<PanelTag>& anyOf) const;
};

struct UIPanelSettings : AssetObject {
    std::vector<UIPanelReference> PanelTemplates;  // the hindmost first
    PanelID StartupPanel;
    bool LoadPanelsOnDemand = false;  // if false, all panels are made at the start
    bool LogInstantiationTimes = false;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
